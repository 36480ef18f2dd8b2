import { useState } from "react";
import { figmaThumbnailSrc } from "../../../integrations/figma/links";
import { FigmaIcon } from "../../../integrations/figma/mark";
import { LinkTile } from "../link-list";

export function FigmaThumbnail({ of }: { of: { thumbnailUrl: string | null } }) {
  const src = figmaThumbnailSrc(of);
  // Remember addresses that fail, because they expire.
  const [brokenSrc, setBrokenSrc] = useState<string | null>(null);
  return (
    <LinkTile>
      {src && src !== brokenSrc ? (
        <img
          src={src}
          alt=""
          loading="lazy"
          decoding="async"
          referrerPolicy="no-referrer"
          onError={() => setBrokenSrc(src)}
        />
      ) : (
        <FigmaIcon size={12} />
      )}
    </LinkTile>
  );
}
