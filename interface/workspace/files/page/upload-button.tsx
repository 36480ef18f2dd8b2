import type { ComponentProps } from "react";
import { Button } from "../../../kit/button";
import { useUploadProgress } from "../data/provider";
import { uploadButtonLabel } from "../data/upload-texts";

type UploadButtonProps = Pick<ComponentProps<typeof Button>, "size" | "onClick" | "children">;

/** Shows the progress of running uploads, including those started before the section was closed. */
export function UploadButton(props: UploadButtonProps) {
  const progress = useUploadProgress();
  return (
    <Button
      {...props}
      variant="primary"
      loading={progress !== null}
      loadingLabel={progress ? uploadButtonLabel(progress) : undefined}
    />
  );
}
