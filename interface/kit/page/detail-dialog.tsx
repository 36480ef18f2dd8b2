import type { KeyboardEventHandler, ReactNode } from "react";
import { useTranslation } from "../../app/i18n";
import { classNames } from "../class-names";
import { ModalShell } from "../dialog/modal-shell";
import { useClaimRightEdge } from "../floating/right-edge";
import { useCustomWindowControls, WindowControls } from "../window-controls";
import "./detail-dialog.css";

interface DetailDialogProps {
  open: boolean;
  onClose: () => void;
  onExited?: () => void;
  title: string;
  /** Shown in the title's place; the title is then only read out. */
  titleSlot?: ReactNode;
  headerActions?: ReactNode;
  /** Under the title row. */
  headerSupplement?: ReactNode;
  banner?: ReactNode;
  children: ReactNode;
  footer?: ReactNode;
  wide?: boolean;
  /** Room for two columns. */
  split?: boolean;
  /** A panel stands along the sheet's end. */
  presentation?: "modal" | "panel";
  onKeyDown?: KeyboardEventHandler;
}

/** One thing's details. */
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
