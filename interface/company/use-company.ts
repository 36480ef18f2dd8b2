import type { Team } from "@shared/teams/teams";
import { use } from "react";
import { provided } from "../base/provided";
import type { CompanySummary } from "./summary";

interface CompanyContextValue extends CompanySummary {
  rootTeamId: string | null;
  company: Team | null;
  companies: readonly Team[];
  isLoading: boolean;
  isRefreshing: boolean;
  error: string | null;
  setPreferredRootTeamId: (id: string) => void;
  refresh: (options?: { force?: boolean }) => Promise<void>;
}

export const [CompanyContext, useCompany] = provided<CompanyContextValue>("useCompany", "CompanyProvider");
export const useOptionalCompany = (): CompanyContextValue | null => use(CompanyContext);

/** For pages inside a `CompanyGate`, where the active company is the one in the address. */
export function useActiveCompany() {
  const context = useCompany();
  const { company } = context;
  if (!company) {
    throw new Error("useActiveCompany must be used within CompanyGate");
  }
  return { ...context, company, rootTeamId: company.id };
}
