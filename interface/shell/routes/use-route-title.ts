import { useLocation } from "react-router";
import { useRouteDocumentTitle } from "../../app/document-title";
import type { RouteTitleNames } from "../../app/routes/table";
import { resolveRouteDocumentTitle, resolveRouteTitleNames } from "../../app/routes/titles";
import { useOptionalCompany } from "../../company/use-company";
import { useTeamsOptional } from "../../core/teams/context";

function useRouteTitleNames(): RouteTitleNames {
  const teams = useTeamsOptional()?.teams ?? [];
  const { companies = [], departments = [] } = useOptionalCompany() ?? {};
  return resolveRouteTitleNames(useLocation().pathname, { teams, companies, departments });
}

export function useRouteTitle(): string {
  const { pathname, search } = useLocation();
  return resolveRouteDocumentTitle(pathname, search, useRouteTitleNames());
}

export const useAuthenticatedRouteTitle = (): void => useRouteDocumentTitle(useRouteTitle());
