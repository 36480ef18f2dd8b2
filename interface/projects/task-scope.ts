import type { Channel } from "@shared/teams/channels";
import type { TeamProductivityScope } from "../core/teams/productivity-scope";
import type { TeamTaskScope } from "../tasks/store/scope";

export const toTaskScope = (scope: TeamProductivityScope, channels: readonly Channel[]): TeamTaskScope => ({
  ...scope,
  callerRole: scope.callerRole ?? "guest",
  channels,
});
