import { useTranslation } from "../../base/i18n";
import { SkeletonBlock, SkeletonCircle, SkeletonText } from "../../kit/states/skeleton";
import { SupportTicketPageHeader, SupportTicketThreadPanel, type TicketLayout } from "./frame";
import "./conversation.css";

export function SupportTicketDetailSkeleton({ layout, onBack }: { layout: TicketLayout; onBack: () => void }) {
  const { t } = useTranslation();
  const status = (
    <span className="sr" role="status">
      {t("Loading ticket")}
    </span>
  );
  return (
    <div className={`ticket ticket--${layout}`} aria-busy="true">
      {layout === "page" ? (
        <SupportTicketPageHeader title={status} onBack={onBack} />
      ) : (
        <div className="ticket__head">
          {status}
          <SkeletonText width="55%" />
          <SkeletonText width="12rem" className="ticket__meta" />
        </div>
      )}
      <SupportTicketThreadPanel layout={layout}>
        <div className="ticket__thread">
          <div className="ticket-message">
            <SkeletonCircle size={32} />
            <div className="ticket-message__content">
              <SkeletonText width="8rem" />
              <SkeletonBlock height={56} />
            </div>
          </div>
        </div>
      </SupportTicketThreadPanel>
      <div className="ticket__composer">
        <SkeletonBlock height={96} />
      </div>
    </div>
  );
}
