import { useTranslation } from "../../base/i18n";
import { classNames } from "../../kit/class-names";
import { useFileDrop } from "../../kit/use-file-drop";

interface MediaAttachmentDropzoneProps {
  hint: string | null;
  onFiles: (files: File[]) => void;
  onBrowse: () => void;
}

export function MediaAttachmentDropzone({ hint, onFiles, onBrowse }: MediaAttachmentDropzoneProps) {
  const { t } = useTranslation();
  const { isOver, dropProps } = useFileDrop({ onFiles });
  return (
    <div {...dropProps} className={classNames("attachment-dropzone", isOver && "is-active")}>
      {t("Drop photos, videos, or files, or")}{" "}
      <button type="button" className="app-link" onClick={onBrowse}>
        {t("browse")}
      </button>
      {hint && <p>{hint}</p>}
    </div>
  );
}
