import { type ImgHTMLAttributes, type ReactNode, useState } from "react";

/** Unpacking a larger picture stops the window for seconds, however small its file is. */
const MAX_PIXELS = 100_000_000;

export const isTooLargeToDraw = ({ naturalWidth, naturalHeight }: HTMLImageElement): boolean =>
  naturalWidth * naturalHeight > MAX_PIXELS;

/**
 * Others choose these addresses. With a "file:" address, Windows would send the user's sign-in to any server. An SVG
 * picture of one kilobyte ("data:image/svg+xml") can stop the window for minutes, whatever its size on the screen.
 */
const isDrawable = (address: string): boolean => /^(https:|blob:|data:image\/[a-z]+[;,])/i.test(address);

interface PictureProps extends Omit<ImgHTMLAttributes<HTMLImageElement>, "src" | "style" | "onLoad" | "onError"> {
  src: string | null | undefined;
  alt: string;
  /** Shown instead if there is no picture, or none that can be drawn. */
  fallback: ReactNode;
}

/** A picture that somebody else may have made. Use it instead of `<img>`. */
export function Picture({ src, alt, fallback, ...image }: PictureProps) {
  const [refused, setRefused] = useState<string | null>(null);
  if (!src || src === refused || !isDrawable(src)) {
    return fallback;
  }
  const show = (element: HTMLImageElement) => {
    if (isTooLargeToDraw(element)) {
      setRefused(src);
    } else {
      element.style.visibility = "";
    }
  };
  return (
    <img
      referrerPolicy="no-referrer"
      {...image}
      // A local picture gives way to its stored copy without disappearing in between.
      key={src.startsWith("blob:") ? "blob" : src}
      ref={(element) => {
        if (element?.complete && element.naturalWidth > 0) {
          show(element);
        }
      }}
      src={src}
      alt={alt}
      // A hidden picture isn't unpacked, but its size is known once it is loaded.
      style={{ visibility: "hidden" }}
      onLoad={({ currentTarget }) => show(currentTarget)}
      onError={() => setRefused(src)}
    />
  );
}
