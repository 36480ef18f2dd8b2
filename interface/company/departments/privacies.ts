import { audienceIncludes, type OrgPolicy, type OrgRole } from "@shared/company/organisation";
import type { TeamPrivacy } from "@shared/teams/teams";

type Audiences = Pick<OrgPolicy, "whoCanCreatePrivateSpaces" | "whoCanCreateHiddenSpaces">;

/** Without a policy, all are offered and the service decides. */
export function resolveAllowedPrivacies(policy: Audiences | null, role: OrgRole | null): TeamPrivacy[] {
  const allowed = {
    public: true,
    private: !policy || audienceIncludes(policy.whoCanCreatePrivateSpaces, role),
    hidden: !policy || audienceIncludes(policy.whoCanCreateHiddenSpaces, role),
  };
  return (["public", "private", "hidden"] as const).filter((privacy) => allowed[privacy]);
}
