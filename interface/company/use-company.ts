import type { CompanyActivityListResponse } from "@shared/company/activity";
import type { OrgMembership, OrgPolicy } from "@shared/company/organisation";
import type { Team } from "@shared/teams/teams";
import { use } from "react";
import { provided } from "../base/provided";

interface CompanyContextValue {
  rootTeamId: string | null;
  company: Team | null;
  companies: readonly Team[];
  /** Those directly under the company. */
  departments: readonly Team[];
  memberships: readonly OrgMembership[];
  policy: OrgPolicy | null;
  activity: CompanyActivityListResponse | null;
  isLoading: boolean;
  isRefreshing: boolean;
  error: string | null;
  setPreferredRootTeamId: (id: string) => void;
  refresh: (options?: { force?: boolean }) => Promise<void>;
}

export const [CompanyContext, useCompany] = provided<CompanyContextValue>("useCompany", "CompanyProvider");
export const useOptionalCompany = (): CompanyContextValue | null => use(CompanyContext);
