import { type FileAttachment, isImageMime } from "@shared/files/attachments";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { type FetchPreviewBytes, fetchAttachmentBlob, isLocalAttachment } from "./media";

/** Addresses by attachment id. Images are fetched one at a time, and each once for as long as it is listed. */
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
      // An image that can't be fetched keeps its icon.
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
