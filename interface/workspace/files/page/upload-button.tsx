import type { ComponentProps } from "react";
import { Button } from "../../../kit";
import { useUploadProgress } from "../data/provider";
import { uploadButtonLabel } from "../data/upload-texts";
import "./upload-button.css";

type UploadButtonProps = Pick<ComponentProps<typeof Button>, "size" | "onClick" | "children">;

/** Busy while files are uploaded, also those that were chosen when the section was last open. */
export function UploadButton(props: UploadButtonProps) {
  const progress = useUploadProgress();
  return (
    <Button
      {...props}
      variant="primary"
      className="upload-button"
      loading={progress !== null}
      loadingLabel={progress ? uploadButtonLabel(progress) : undefined}
    />
  );
}
