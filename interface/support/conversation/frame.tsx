import type { ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import { IconButton } from "../../kit/icon-button";
import { PageHeader, type PageHeaderProps } from "../../kit/page/page-header";
import { WindowBarSlotContext } from "../../kit/page/window-bar-slot";
import { PaneResizeHandle } from "../../kit/panes/pane-resize-handle";
import { SUPPORT_TICKET_THREAD_HEIGHT_RESIZE } from "../../kit/panes/pane-size";
import { usePaneResize } from "../../kit/panes/use-pane-resize";

/** "page" is in the settings, "pane" beside any other page. */
export type TicketLayout = "page" | "pane";

/** Stays inside the panel, because the window bar shows the settings' path. */
export function SupportTicketPageHeader({ onBack, ...header }: PageHeaderProps & { onBack: () => void }) {
  const { t } = useTranslation();
  const label = t("Back to tickets");
  const back = <IconButton icon="left" label={label} title size="md" onClick={onBack} />;
  return (
    <WindowBarSlotContext value={null}>
      <PageHeader {...header} leading={back} />
    </WindowBarSlotContext>
  );
}

/** On the page, the user can change the height. In the pane, it fills the remaining space. */
export const SupportTicketThreadPanel = ({ layout, children }: { layout: TicketLayout; children: ReactNode }) =>
  layout === "page" ? <ResizableThread>{children}</ResizableThread> : children;

function ResizableThread({ children }: { children: ReactNode }) {
  const { t } = useTranslation();
  const { cssStyle, handleProps } = usePaneResize(SUPPORT_TICKET_THREAD_HEIGHT_RESIZE);
  return (
    <div className="ticket__thread-panel" style={cssStyle}>
      {children}
      <PaneResizeHandle {...handleProps} axis="vertical" ariaLabel={t("Resize message history")} />
    </div>
  );
}
