import { lazy, Suspense } from "react";
import { flushSync } from "react-dom";
import { ErrorBoundary } from "../../app/error-boundary";
import { resolveSupportHref } from "../../app/support-links";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { shouldRestoreFocus } from "../../kit/dialog/focus";
import { useGuardedNavigate } from "../../kit/dialog/unsaved-changes";
import { Tooltip } from "../../kit/floating/tooltip";
import { DetailPane } from "../../kit/panes/detail-pane";
import { RdIcon } from "../../kit/rd-icon";
import { SupportTicketDetailSkeleton } from "../conversation/skeleton";
import { useSupportTicketDock } from "./provider";
import "./dock.css";

const SupportTicketDetailView = lazy(() => import("../conversation/detail-view"));

const PANE_CLASS = "support-dock";
const BUTTON_CLASS = "support-dock-button";

/** Replaces the pane by its button or the other way round, and moves the focus to the new element. */
function swapFor(className: string, swap: () => void): void {
  flushSync(swap);
  if (shouldRestoreFocus(document.activeElement, null)) {
    document.querySelector<HTMLElement>(`.${className}`)?.focus();
  }
}

/** The user's open ticket, shown beside any page. */
export function SupportTicketDock() {
  const { t } = useTranslation();
  const navigate = useGuardedNavigate();
  const dock = useSupportTicketDock();
  if (!dock?.ticket || !dock.open) {
    return null;
  }
  const { ticket, otherOpenCount, dismiss, refresh } = dock;
  const hide = () => swapFor(BUTTON_CLASS, dismiss);
  return (
    <DetailPane
      open
      className={PANE_CLASS}
      claimsRightEdge={false}
      title={t("Support ticket")}
      closeLabel={t("Hide support ticket")}
      onClose={hide}
      caption={
        <>
          <RdIcon name="ticket" size="sm" />
          <span className="clip">{ticket.subject.trim() || t("Support ticket")}</span>
        </>
      }
      headerActions={
        <Button
          variant="ghost"
          size="sm"
          aria-label={
            otherOpenCount > 0 ? t("All tickets, {{otherOpenCount}} more open", { otherOpenCount }) : undefined
          }
          onClick={() => navigate(resolveSupportHref())}
        >
          {t("All tickets")}
          {otherOpenCount > 0 && <span className="muted num">+{otherOpenCount}</span>}
        </Button>
      }
    >
      <ErrorBoundary key={ticket.id}>
        <Suspense fallback={<SupportTicketDetailSkeleton layout="pane" onBack={hide} />}>
          <SupportTicketDetailView layout="pane" ticketId={ticket.id} onBack={hide} onTicketUpdated={refresh} />
        </Suspense>
      </ErrorBoundary>
    </DetailPane>
  );
}

/** Opens the pane again. Shown in the window bar while the pane is hidden. */
export function SupportTicketDockButton() {
  const { t } = useTranslation();
  const dock = useSupportTicketDock();
  if (!dock?.showButton) {
    return null;
  }
  const name = dock.awaitingUser ? t("Support ticket, reply from support") : t("Support ticket");
  return (
    <Tooltip content={name} className="support-dock-place">
      <Button
        variant="ghost"
        className={BUTTON_CLASS}
        aria-label={name}
        onClick={() => swapFor(PANE_CLASS, dock.reopen)}
      >
        <RdIcon name="ticket" size="sm" />
        <span className="support-dock-button__label">{t("Support ticket")}</span>
        {dock.awaitingUser && <i className="ui-dot" style={{ "--dot": "var(--accent)" }} />}
      </Button>
    </Tooltip>
  );
}
