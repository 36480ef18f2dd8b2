import { msg } from "@shared/i18n/msg";
import { isDrawableImage } from "../../core/attachments/media";
import { isTooLargeToDraw } from "../../kit/picture";

const MAX_SOURCE_BYTES = 512 * 1024;
const MAX_AVATAR_DIMENSION = 256;
/** The limit for the whole data URL, because it is part of the profile. */
const MAX_AVATAR_PAYLOAD_BYTES = 80_000;
const JPEG_QUALITY_STEPS = [0.85, 0.7, 0.55, 0.4, 0.25];

interface Size {
  width: number;
  height: number;
}

/** Never enlarges the picture. */
export function fitAvatarSize({ width, height }: Size): Size {
  const factor = Math.min(1, MAX_AVATAR_DIMENSION / Math.max(width, height, 1));
  const scale = (length: number) => Math.max(1, Math.round(length * factor));
  return { width: scale(width), height: scale(height) };
}

/** Uses the best quality that is small enough. */
export function encodeAvatar(encode: (quality: number) => string): string {
  for (const quality of JPEG_QUALITY_STEPS) {
    const dataUrl = encode(quality);
    if (dataUrl.length <= MAX_AVATAR_PAYLOAD_BYTES) {
      return dataUrl;
    }
  }
  throw new Error(msg("Image is too large after compression. Try a smaller photo."));
}

async function loadImageElement(file: File): Promise<HTMLImageElement> {
  const image = new Image();
  image.src = URL.createObjectURL(file);
  try {
    await new Promise((resolve, reject) => {
      image.onload = resolve;
      image.onerror = reject;
    });
    if (isTooLargeToDraw(image)) {
      throw new Error("Too many pixels");
    }
    await image.decode();
    return image;
  } catch {
    throw new Error(msg("Could not read the selected image."));
  } finally {
    URL.revokeObjectURL(image.src);
  }
}

/** Converts the file to a small JPEG. Rejects with a message for the user. */
export async function prepareAvatarDataUrl(file: File): Promise<string> {
  if (!isDrawableImage(file.type)) {
    throw new Error(msg("Choose a JPG, PNG, WebP, or GIF image."));
  }
  if (file.size > MAX_SOURCE_BYTES) {
    throw new Error(msg("Image must be 512 KB or smaller."));
  }
  const image = await loadImageElement(file);
  const canvas = Object.assign(document.createElement("canvas"), fitAvatarSize(image));
  const context = canvas.getContext("2d");
  if (!context) {
    throw new Error(msg("Could not process the selected image."));
  }
  context.imageSmoothingQuality = "high";
  context.drawImage(image, 0, 0, canvas.width, canvas.height);
  return encodeAvatar((quality) => canvas.toDataURL("image/jpeg", quality));
}
