import type { Provider } from "../../base/provided";
import { TeamPresenceProvider } from "../../calls/presence/provider";
import { TeamCallProvider } from "../../core/calls/team-call";

/** Around the member view, from the outside in. Each may read `useTeamPage`, and none is hidden with a tab. */
export const TEAM_PAGE_PROVIDERS: readonly Provider[] = [TeamCallProvider, TeamPresenceProvider];
