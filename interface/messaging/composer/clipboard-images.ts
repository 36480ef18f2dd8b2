const IMAGE_NAME = /\.(png|jpe?g|gif|webp|bmp)$/i;

const isImageType = ({ type }: { type: string }) => type.startsWith("image/");

/** Gives a file a name, because a pasted screenshot may have none. */
const namedClipboardImage = (file: File): File =>
  file.name ? file : new File([file], `image.${file.type.split("/")[1] || "png"}`, { type: file.type || "image/png" });

export function imageFilesFromClipboard({ items, files }: Pick<DataTransfer, "items" | "files">): File[] {
  const images = [...items].filter(isImageType).flatMap((item) => item.getAsFile() ?? []);
  const found =
    images.length > 0 ? images : [...files].filter((file) => isImageType(file) || IMAGE_NAME.test(file.name));
  return found.map(namedClipboardImage);
}
