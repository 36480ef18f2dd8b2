import { useTranslation } from "../../base/i18n";
import { SkeletonBlock, SkeletonCircle, SkeletonText } from "../../kit";
import "./conversation.css";

export function SupportTicketDetailSkeleton() {
  const { t } = useTranslation();
  return (
    <div className="ticket" aria-busy="true">
      <span className="sr" role="status">
        {t("Loading ticket")}
      </span>
      <div className="ticket__head">
        <SkeletonText width="55%" />
        <SkeletonText width="12rem" className="ticket__meta" />
      </div>
      <div className="ticket__thread">
        <div className="ticket-message">
          <SkeletonCircle size={32} />
          <div className="ticket-message__content">
            <SkeletonText width="8rem" />
            <SkeletonBlock height={56} />
          </div>
        </div>
      </div>
      <div className="ticket__composer">
        <SkeletonBlock height={96} />
      </div>
    </div>
  );
}
