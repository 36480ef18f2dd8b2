import { type DragEvent, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { classNames } from "../../kit";

interface MediaAttachmentDropzoneProps {
  hint: string | null;
  onFiles: (files: File[]) => void;
  onBrowse: () => void;
}

export function MediaAttachmentDropzone({ hint, onFiles, onBrowse }: MediaAttachmentDropzoneProps) {
  const { t } = useTranslation();
  const [isActive, setActive] = useState(false);

  function handleDragOver(event: DragEvent) {
    event.preventDefault();
    setActive(true);
  }
  function handleDrop(event: DragEvent) {
    event.preventDefault();
    // An owner that takes drops on its whole page would upload them again.
    event.stopPropagation();
    setActive(false);
    onFiles([...event.dataTransfer.files]);
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keyboard has the button inside
    <div
      className={classNames("attachment-dropzone", isActive && "is-active")}
      onDragOver={handleDragOver}
      onDragLeave={() => setActive(false)}
      onDrop={handleDrop}
    >
      {t("Drop photos, videos, or files, or")}{" "}
      <button type="button" className="app-link" onClick={onBrowse}>
        {t("browse")}
      </button>
      {hint && <p>{hint}</p>}
    </div>
  );
}
