import { type FileAttachment, isImageMime } from "@shared/files/attachments";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { type FetchPreviewBytes, fetchAttachmentBlob, isLocalAttachment } from "./media";

/** Loads the thumbnails of images, one after another. Returns their addresses by attachment id. */
export function useAttachmentThumbnails(
  attachments: readonly FileAttachment[],
  fetchPreviewBytes: FetchPreviewBytes,
): ReadonlyMap<string, string> {
  const images = attachments.filter(({ mimeType, url }) => isImageMime(mimeType) && !isLocalAttachment({ url }));
  const made = useRef(new Map<string, string>());
  const [thumbnailUrls, setThumbnailUrls] = useState<ReadonlyMap<string, string>>(new Map());

  const releaseAllBut = useEffectEvent((kept: readonly string[]) => {
    for (const [id, url] of made.current) {
      if (!kept.includes(id)) {
        URL.revokeObjectURL(url);
        made.current.delete(id);
        setThumbnailUrls(new Map(made.current));
      }
    }
  });

  const fetchMissing = useEffectEvent(async (signal: AbortSignal) => {
    for (const image of images.filter(({ id }) => !made.current.has(id))) {
      // If an image can't be loaded, it keeps its icon.
      const blob = await fetchAttachmentBlob(image, fetchPreviewBytes).catch(() => null);
      if (signal.aborted) {
        return;
      }
      if (blob) {
        made.current.set(image.id, URL.createObjectURL(blob));
        setThumbnailUrls(new Map(made.current));
      }
    }
  });

  const imageIds = images.map(({ id }) => id).join();
  useEffect(() => {
    const run = new AbortController();
    releaseAllBut(imageIds.split(","));
    void fetchMissing(run.signal);
    return () => run.abort();
  }, [imageIds]);
  useEffect(() => () => releaseAllBut([]), []);

  return thumbnailUrls;
}
