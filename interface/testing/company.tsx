import type { ApprovalRequest } from "@shared/company/approvals";
import { DEFAULT_ORG_PERMISSION_SETS } from "@shared/company/organisation";
import type { Bridge } from "@shared/ipc/bridge";
import { render } from "@testing-library/react";
import { vi } from "vitest";
import { filterApprovals } from "../company/approvals/model";
import { App } from "../start/app";
import { type BridgeParts, maja } from "./bridge";
import { serveTeams } from "./team-page";
import { aTeam } from "./teams";
// Loaded here, so that it doesn't count towards a test's time.
import "../shell/routes/authenticated-routes";

const PAGE_SIZE = 2;
const VIEWS = { waiting_on_me: "waiting", requested_by_me: "mine" } as const;

/**
 * A service with the company "root", in which Maja is an admin, and the department "Sales". `requests` can be changed
 * later. They are listed newest first, two per page. `open` renders the whole client. It takes the part of the address
 * after the company's id.
 */
export function serveCompany(requests: ApprovalRequest[] = []) {
  const teams = serveTeams(aTeam("root", { workspaceKind: "company", callerRole: "owner" }));
  const sales = aTeam("Sales", { kind: "department", parentTeamId: "root" });
  const listRequests = vi.fn<Bridge["approvals"]["listRequests"]>(async (_, { involvement, cursor } = {}) => {
    const all = filterApprovals(requests, involvement ? VIEWS[involvement] : "all", maja.id);
    const rest = all.slice(all.findIndex(({ id }) => id === cursor) + 1);
    const items = rest.slice(0, PAGE_SIZE);
    return { items, nextCursor: (rest.length > PAGE_SIZE && items.at(-1)?.id) || null };
  });
  function open(route: string, parts: BridgeParts = {}) {
    location.hash = `/company/root${route}`;
    const mainProcess = teams.serve({
      ...parts,
      teams: { listSubtree: async () => ({ teams: [sales] }), ...parts.teams },
      projects: { listByTeam: async () => ({ projects: [] }), ...parts.projects },
      org: {
        getResolvedPermissions: async (rootTeamId) => ({
          rootTeamId,
          orgRole: "org_admin",
          permissions: DEFAULT_ORG_PERMISSION_SETS.org_admin,
        }),
        listMemberships: async () => ({ memberships: [] }),
        getPolicy: () => Promise.reject({ code: "FORBIDDEN" }),
        listActivity: async () => ({ items: [], nextCursor: null }),
        ...parts.org,
      },
      approvals: {
        listRequests,
        getRequest: async (_, requestId) =>
          requests.find(({ id }) => id === requestId) ?? Promise.reject({ code: "APPROVAL_NOT_FOUND" }),
        ...parts.approvals,
      },
    });
    render(<App />);
    return mainProcess;
  }
  return { requests, listRequests, open };
}
