import {
  DEFAULT_ORG_PERMISSION_SETS,
  type OrgPermissionSet,
  type OrgRole,
  type ResolvedOrgPermissions,
} from "@shared/company/organisation";
import { canManageTeamSettings, type TeamRole } from "@shared/teams/roles";
import { useCallback } from "react";
import { useTeamsOptional } from "../core/teams/context";
import { createAccountCache, registerTeamCache } from "../data/client-caches";
import { useStaleResource } from "../data/use-stale-resource";

export const EMPTY_PERMISSIONS = DEFAULT_ORG_PERMISSION_SETS.org_guest;

const INITIAL: ResolvedOrgPermissions = {
  rootTeamId: "00000000-0000-4000-8000-000000000000",
  orgRole: "org_guest",
  permissions: EMPTY_PERMISSIONS,
};

export const orgPermissionsCache = createAccountCache<ResolvedOrgPermissions>();
registerTeamCache(orgPermissionsCache.invalidate);

/** Owners and admins of the root team count as such in the company, even before the service has answered. */
export const resolveOrgPermissionsForUx = (
  permissions: OrgPermissionSet,
  { hasLoaded, teamCallerRole }: { hasLoaded: boolean; teamCallerRole: TeamRole | null | undefined },
): OrgPermissionSet =>
  hasLoaded && !permissions.manageWorkspace && canManageTeamSettings(teamCallerRole)
    ? DEFAULT_ORG_PERMISSION_SETS.org_admin
    : permissions;

/** What the user may do in a company. Nothing until that is loaded; the service checks every request anyway. */
export function useOrgPermissions(rootTeamId: string | null | undefined) {
  const teamCallerRole = useTeamsOptional()?.teams.find(({ id }) => id === rootTeamId)?.callerRole;
  const key = rootTeamId || "none";
  const resource = useStaleResource({
    cache: orgPermissionsCache,
    key,
    enabled: Boolean(rootTeamId),
    initial: INITIAL,
    fetcher: () => window.org.getResolvedPermissions(key),
  });
  const { data, isLoading, isRefreshing, hasLoaded, error, refresh } = resource;

  const granted = hasLoaded ? data.permissions : EMPTY_PERMISSIONS;
  const permissions = resolveOrgPermissionsForUx(granted, { hasLoaded, teamCallerRole });
  const role: OrgRole = permissions === granted ? data.orgRole : "org_admin";
  const can = useCallback((permission: keyof OrgPermissionSet) => permissions[permission] === true, [permissions]);

  return { permissions, orgRole: hasLoaded ? role : null, isLoading, isRefreshing, hasLoaded, error, can, refresh };
}
