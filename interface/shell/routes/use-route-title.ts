import { useLocation } from "react-router";
import { useRouteDocumentTitle } from "../../app/document-title";
import { useTeamsOptional } from "../../teams/context";
import { useOptionalCompany } from "../layout/contexts";
import { type RouteTitleNames, resolveRouteDocumentTitle, resolveRouteTitleNames } from "./titles";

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
