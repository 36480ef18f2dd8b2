import type { Provider } from "../../base/provided";
import { TeamPresenceProvider } from "../../calls/presence/provider";
import { TeamCallProvider } from "../../core/calls/team-call";

/** The outermost comes first. Each can use `useTeamPage`. They stay active when the user changes the tab. */
export const TEAM_PAGE_PROVIDERS: readonly Provider[] = [TeamCallProvider, TeamPresenceProvider];
