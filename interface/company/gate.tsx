import { getUserErrorMessage } from "@shared/errors/user-messages";
import type { ReactNode } from "react";
import { useParams } from "react-router";
import { useTranslation } from "../base/i18n";
import { useTeams } from "../core/teams/context";
import { PageHeader } from "../kit/page/page-header";
import { PageShell } from "../kit/page/page-shell";
import { EmptyState } from "../kit/states/empty-state";
import { ErrorState } from "../kit/states/error-state";
import { useCompany } from "./use-company";

interface CompanyGateProps {
  /** What is shown while the user's teams are loading. */
  skeleton: ReactNode;
  children: ReactNode;
}

/** Renders a company page once the company in the address is the active one. */
export function CompanyGate({ skeleton, children }: CompanyGateProps) {
  const { t } = useTranslation();
  const { rootTeamId } = useParams();
  const teams = useTeams();
  const { company, companies } = useCompany();

  if (company && company.id === rootTeamId) {
    return children;
  }
  if (teams.isInitialLoading) {
    return skeleton;
  }
  return (
    <PageShell tier="workspace" header={<PageHeader title={t("Company")} />} fullBleed>
      {teams.error ? (
        <ErrorState message={teams.error} onRetry={() => teams.refresh({ force: true })} />
      ) : (
        <EmptyState
          icon="building"
          title={t("No company workspace")}
          hint={
            companies.length > 0
              ? t(getUserErrorMessage("ORG_MEMBERSHIP_NOT_FOUND"))
              : t("Your account isn't part of a company workspace.")
          }
        />
      )}
    </PageShell>
  );
}
