import { searchApi } from "@shared/api/search";
import { cutText } from "@shared/common/cut-text";
import type { LifeContext } from "@shared/common/life-context";
import {
  type GlobalSearchResult,
  type GlobalSearchResultType,
  globalSearchResultSchema,
  globalSearchResultTypeSchema,
} from "@shared/productivity/global-search";
import type { Shared } from "../access";
import { accounts, nameOf } from "../accounts";
import { type Records, readerIn } from "../records";
import { type Caller, serve } from "../routes";
import { goals } from "./goals";
import { habits } from "./habits";
import { notes } from "./notes";
import { projects } from "./project-records";
import { recurringTasks } from "./recurring-tasks";
import { routines } from "./routines";
import { tasks } from "./task-records";
import { may, messagesOf } from "./team-channels";
import { channels, teams } from "./team-records";
import { templates } from "./templates";

const SNIPPET_LENGTH = 140;

interface Item {
  id: string;
  title: string;
  description?: string | null | undefined;
  lifeContext?: LifeContext;
}

/** What the caller may see, personal and of every team. */
function readable<Rec extends Shared & { id: string }>(
  { service, user }: Caller,
  collection: Pick<Records<Rec>, "all" | "isReadable">,
) {
  return collection
    .all(service)
    .filter((row) => collection.isReadable(row, readerIn(service, row.team, user.id)))
    .map(({ record, team }) => ({ ...record, teamId: team }));
}

function findTeamMates(call: Caller): Item[] {
  const ids = new Set(readable(call, teams).flatMap(({ members }) => members.map(({ userId }) => userId)));
  return accounts
    .all(call.service)
    .flatMap(({ record: { id, username } }) =>
      ids.has(id) ? [{ id, username, title: nameOf(call.service, id) }] : [],
    );
}

/** Those of the channels that the caller may see. */
function findMessages(call: Caller): Item[] {
  const { service } = call;
  return channels.all(service).flatMap(({ record: channel }) =>
    may(call, channel, "viewChannel")
      ? messagesOf(service, channel.id).map((message) => ({
          ...message,
          teamId: channel.teamId,
          title: nameOf(service, message.authorId),
          description: message.text,
        }))
      : [],
  );
}

const sources: Readonly<Record<GlobalSearchResultType, (call: Caller) => Item[]>> = {
  task: (call) => readable(call, tasks),
  project: (call) => readable(call, projects),
  note: (call) =>
    readable(call, notes).map((note) => ({ ...note, description: note.bodyHtml.replace(/<[^>]*>/g, " ") })),
  team: (call) => readable(call, teams).map((team) => ({ ...team, title: team.name })),
  person: findTeamMates,
  message: findMessages,
  goal: (call) => readable(call, goals),
  habit: (call) => readable(call, habits),
  routine: (call) => readable(call, routines),
  recurring_task: (call) => readable(call, recurringTasks),
  template: (call) => readable(call, templates),
};

/** Each kind of hit keeps the fields that it has. */
const toResult = (type: GlobalSearchResultType, { description, ...item }: Item): GlobalSearchResult =>
  globalSearchResultSchema.parse({
    ...item,
    type,
    snippet: cutText(description?.trim() ?? "", SNIPPET_LENGTH) || null,
    goalId: item.id,
    habitId: item.id,
    routineId: item.id,
    recurringTaskId: item.id,
    templateId: item.id,
  });

export const searchRoutes = serve(searchApi, {
  globalSearch(call) {
    const { q, lifeContext, limit, types = globalSearchResultTypeSchema.options } = call.query;
    const wanted = q.trim().toLowerCase();
    const results = globalSearchResultTypeSchema.options
      .filter((type) => types.includes(type))
      .flatMap((type) =>
        sources[type](call)
          .filter((item) => !lifeContext || !item.lifeContext || item.lifeContext === lifeContext)
          .filter((item) => `${item.title}\n${item.description ?? ""}`.toLowerCase().includes(wanted))
          .map((item) => toResult(type, item)),
      );
    return { results: results.slice(0, limit) };
  },
});
