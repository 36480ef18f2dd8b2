import { Link } from "react-router";
import { useAuth } from "../../auth/auth-context";
import { useTranslation } from "../../base/i18n";
import { approvalRequestHref } from "../../core/company/links";
import { Avatar } from "../../kit/avatar";
import { RelativeTime } from "../../kit/dates/relative-time";
import { RdIcon } from "../../kit/rd-icon";
import { EmptyState } from "../../kit/states/empty-state";
import { ErrorState } from "../../kit/states/error-state";
import { filterApprovals } from "../approvals/model";
import { useCompanyApprovals } from "../approvals/use-company-approvals";
import { useCompanyMemberDirectory } from "../directory";
import { approvalSubjectKindLabel } from "../labels";
import { CompanySection } from "../section";
import { CompanyListSkeleton } from "../skeletons";
import { useActiveCompany } from "../use-company";
import "./rail.css";

const ATTENTION_LIMIT = 5;
const ACTIVITY_LIMIT = 8;

export function CompanyHomeRail() {
  const { t } = useTranslation();
  const { unread } = useActiveCompany();
  return (
    <div className="company-sections company-rail">
      <CompanySection title={t("Needs your attention")}>
        <Attention />
      </CompanySection>
      {!unread.has("activity") && (
        <CompanySection title={t("Activity")}>
          <Activity />
        </CompanySection>
      )}
    </div>
  );
}

function Attention() {
  const { t } = useTranslation();
  const { user } = useAuth();
  const { rootTeamId } = useActiveCompany();
  const { items, isLoading, error, refresh } = useCompanyApprovals(rootTeamId, "waiting");
  const waiting = filterApprovals(items, "waiting", user?.id).slice(0, ATTENTION_LIMIT);
  if (isLoading) {
    return <CompanyListSkeleton rows={1} tall />;
  }
  if (waiting.length === 0) {
    return error ? (
      <ErrorState compact message={error} onRetry={() => refresh({ force: true })} />
    ) : (
      <EmptyState compact title={t("Nothing waiting on you")} hint={t("Approvals assigned to you show up here.")} />
    );
  }
  return (
    <ul>
      {waiting.map(({ id, title, subjectKind, createdAt }) => (
        <li key={id}>
          <Link className="rd-row rd-row--tall" to={approvalRequestHref(rootTeamId, id)}>
            <RdIcon name="checkcircle" size="sm" />
            <span className="rd-row__title">
              <span>{title}</span>
              <small>
                {approvalSubjectKindLabel(subjectKind)} · <RelativeTime iso={createdAt} />
              </small>
            </span>
          </Link>
        </li>
      ))}
    </ul>
  );
}

function Activity() {
  const { t } = useTranslation();
  const { rootTeamId, activity } = useActiveCompany();
  const { nameFor } = useCompanyMemberDirectory(rootTeamId);
  const items = activity?.items.slice(0, ACTIVITY_LIMIT) ?? [];
  if (items.length === 0) {
    return (
      <EmptyState
        compact
        title={t("No recent activity")}
        hint={t("New departments, teams, and members show up here.")}
      />
    );
  }
  return (
    <ul className="company-activity">
      {items.map(({ id, actorUserId, summary, occurredAt }) => (
        <li key={id}>
          <Avatar size="xs" id={actorUserId} name={nameFor(actorUserId)} />
          <div>
            <p>{summary}</p>
            <RelativeTime iso={occurredAt} />
          </div>
        </li>
      ))}
    </ul>
  );
}
