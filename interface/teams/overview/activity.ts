import type { Task } from "@shared/productivity/tasks";
import type { Channel } from "@shared/teams/channels";
import { listRecentTeamCompletions } from "@shared/teams/completions";
import type { TeamMember } from "@shared/teams/members";
import { t } from "../../base/i18n";
import { resolveTeamMemberPrimaryLabel } from "../../core/teams/members/display";

const COMPLETION_LIMIT = 4;
const TOTAL_LIMIT = 6;

export interface TeamActivityItem {
  id: string;
  kind: "completion" | "join" | "channel";
  text: string;
  whenIso: string;
}

interface ActivitySources {
  members: readonly TeamMember[];
  channels: readonly Pick<Channel, "id" | "name" | "createdAt">[];
  tasks: readonly Task[];
}

/** Newest first. If the times are equal, completed tasks come before new members, and those before new channels. */
export function buildTeamOverviewActivity({ members, channels, tasks }: ActivitySources): TeamActivityItem[] {
  const completions = listRecentTeamCompletions(tasks, members, COMPLETION_LIMIT).map(
    ({ id, completerName: name, title, completedAt }): TeamActivityItem => ({
      id,
      kind: "completion",
      text: t("{{name}} closed “{{title}}”", { name, title }),
      whenIso: completedAt,
    }),
  );
  const joins = newest(members, ({ joinedAt }) => joinedAt).map(
    (member): TeamActivityItem => ({
      id: `join-${member.id}`,
      kind: "join",
      text: t("{{name}} joined the team", {
        name: member.user?.username ? resolveTeamMemberPrimaryLabel(member) : t("Member"),
      }),
      whenIso: member.joinedAt,
    }),
  );
  const created = newest(channels, ({ createdAt }) => createdAt).map(
    ({ id, name, createdAt }): TeamActivityItem => ({
      id: `channel-${id}`,
      kind: "channel",
      text: t("Channel #{{name}} was created", { name }),
      whenIso: createdAt,
    }),
  );
  return newest([...completions, ...joins, ...created], ({ whenIso }) => whenIso);
}

const newest = <Item>(items: readonly Item[], timeOf: (item: Item) => string): Item[] =>
  items
    .map((item) => ({ item, sortAt: Date.parse(timeOf(item)) }))
    .sort((a, b) => b.sortAt - a.sortAt)
    .slice(0, TOTAL_LIMIT)
    .map(({ item }) => item);

const CHANNEL_MENTION_PATTERN = /(#[\w-]+)/;

/** `split` with a capturing group puts the mentions at odd indices. */
export const parseTeamOverviewActivitySegments = (sentence: string) =>
  sentence
    .split(CHANNEL_MENTION_PATTERN)
    .map((text, place) => ({ text, place, isMention: place % 2 === 1 }))
    .filter(({ text }) => text);
