import type { ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import { classNames } from "../class-names";
import { ModalShell, type ModalShellProps } from "../dialog/modal-shell";
import { useClaimRightEdge } from "../floating/right-edge";
import { useCustomWindowControls, WindowControls } from "../window-controls";
import "./detail-dialog.css";

interface DetailDialogProps
  extends Omit<
    ModalShellProps,
    "titleStyle" | "onSubmit" | "isDirty" | "closeLabel" | "modalClassName" | "dismissible"
  > {
  /** Shown below the title. */
  headerSupplement?: ReactNode;
  /** Makes space for two columns. */
  split?: boolean;
  /** "panel" places it at the end of the page. */
  presentation?: "modal" | "panel";
}

/** A dialog with the details of one item. */
export function DetailDialog({
  headerActions,
  headerSupplement,
  banner,
  split = false,
  presentation = "modal",
  ...shell
}: DetailDialogProps) {
  const { t } = useTranslation();
  const isPanel = presentation === "panel";
  const drawsControls = useCustomWindowControls();
  useClaimRightEdge(shell.open && isPanel);
  return (
    <ModalShell
      {...shell}
      closeLabel={t("Close dialog")}
      modalClassName={classNames(isPanel && "ui-dialog--panel", split && "ui-dialog--split")}
      headerActions={
        <>
          {headerActions}
          {isPanel && drawsControls && <WindowControls />}
        </>
      }
      banner={
        (headerSupplement || banner) && (
          <>
            {headerSupplement}
            {banner}
          </>
        )
      }
    />
  );
}
