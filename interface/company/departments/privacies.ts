import type { OrgPolicy, OrgRole } from "@shared/company/organisation";
import type { TeamPrivacy } from "@shared/teams/teams";

type Audiences = Pick<OrgPolicy, "whoCanCreatePrivateSpaces" | "whoCanCreateHiddenSpaces">;

const includesRole = (audience: Audiences[keyof Audiences], role: OrgRole | null) =>
  audience === "everyone" || role === "org_admin" || (audience === "managers_and_admins" && role === "org_manager");

/** Without a policy the service is left to decide. */
export function resolveAllowedPrivacies(policy: Audiences | null, role: OrgRole | null): TeamPrivacy[] {
  const allowed = {
    public: true,
    private: !policy || includesRole(policy.whoCanCreatePrivateSpaces, role),
    hidden: !policy || includesRole(policy.whoCanCreateHiddenSpaces, role),
  };
  return (["public", "private", "hidden"] as const).filter((privacy) => allowed[privacy]);
}
