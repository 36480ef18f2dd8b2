/*
 * Searches the records that a user may see for a piece of text, across several types of result.
 * Each type has a source that checks access and returns candidates in a common shape. The handler
 * filters these by life context, ranks them by where the text was found, and passes the best ones
 * through the result schema. There is no index, so each search reads the stored records again.
 */
import { searchApi } from "@shared/api/search";
import { cutText } from "@shared/common/cut-text";
import type { LifeContext } from "@shared/common/life-context";
import { readField } from "@shared/common/read-field";
import {
  type GlobalSearchResult,
  type GlobalSearchResultType,
  globalSearchResultSchema,
  globalSearchResultTypeSchema,
} from "@shared/productivity/global-search";
import type { GithubItem } from "@shared/productivity/task-links";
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

/**
 * Ranking and snippets use only these fields. The records behind the items carry more, such as
 * teamId, which travel along until the schema picks what a result needs.
 */
interface Item {
  id: string;
  title: string;
  description?: string | null | undefined;
  lifeContext?: LifeContext;
  /** Shown instead of a description, but not searched. */
  byline?: string;
  githubLinks?: readonly GithubItem[];
}

/**
 * Records show in different ways that they are archived: by a date, a flag or a status. A new way
 * has to be added here, or such records turn up in searches.
 */
const isArchived = (record: object) =>
  Boolean(readField(record, "archivedAt") || readField(record, "archived")) ||
  readField(record, "status") === "archived";

/** Returns the personal and team records that the user may see, except for archived ones. */
function readable<Rec extends Shared & { id: string }>(
  { service, user }: Caller,
  collection: Pick<Records<Rec>, "all" | "isReadable">,
) {
  return collection
    .all(service)
    .filter((row) => !isArchived(row.record) && collection.isReadable(row, readerIn(service, row.team, user.id)))
    .map(({ record, team }) => ({ ...record, teamId: team }));
}

function findTeamMates(call: Caller): Item[] {
  // Only members of teams that the user can read are found. The set also makes sure that someone
  // who shares several teams with the user appears once.
  const ids = new Set(readable(call, teams).flatMap(({ members }) => members.map(({ userId }) => userId)));
  return accounts
    .all(call.service)
    .flatMap(({ record: { id, username } }) =>
      ids.has(id) ? [{ id, username, title: nameOf(call.service, id) }] : [],
    );
}

/** Returns the messages in all channels that the user may see. */
function findMessages(call: Caller): Item[] {
  const { service } = call;
  // Access is decided for each channel before its messages are read, so messages of hidden
  // channels never become candidates.
  return channels.all(service).flatMap(({ record: channel }) =>
    may(call, channel, "viewChannel")
      ? messagesOf(service, channel.id).map((message) => ({
          ...message,
          teamId: channel.teamId,
          title: message.text,
          byline: nameOf(service, message.authorId),
        }))
      : [],
  );
}

/**
 * The type demands a source for each type of result, so adding a type to the schema without one
 * here doesn't compile.
 */
const sources: Readonly<Record<GlobalSearchResultType, (call: Caller) => Item[]>> = {
  task: (call) => readable(call, tasks),
  project: (call) => readable(call, projects),
  // Tags become spaces so that neighbouring words stay apart: "<p>One</p><p>Two</p>" turns into "
  // One  Two ", not "OneTwo".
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

/**
 * The search text must already be in lower case. The line break keeps a text of one line from
 * matching across the end of the title and the start of the repository name.
 */
const findGithubLink = ({ githubLinks = [] }: Item, wanted: string) =>
  githubLinks.find((link) => `${link.title}\n${link.repoFullName}#${link.number}`.toLowerCase().includes(wanted));

/** Returns 0 for a match at the start of the title, 1 elsewhere in it, 2 outside of it, and -1 if there is none. */
function rankOf(item: Item, wanted: string): number {
  const title = item.title.toLowerCase();
  const isInBody = item.description?.toLowerCase().includes(wanted) || findGithubLink(item, wanted);
  // The position of the first true entry is the rank, so the order of this list matters. For
  // "zither", the title "Tune the zither" gives false, then true, and so 1. An empty text starts
  // every title and gives 0.
  return [title.startsWith(wanted), title.includes(wanted), isInBody].findIndex(Boolean);
}

/** The schema keeps only the fields that this type of result has. */
const toResult = (type: GlobalSearchResultType, { description, ...item }: Item, wanted: string): GlobalSearchResult =>
  globalSearchResultSchema.parse({
    ...item,
    type,
    snippet: item.byline ?? (cutText(description?.trim() ?? "", SNIPPET_LENGTH) || null),
    matchedGithubLink: findGithubLink(item, wanted),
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
    // Going through the schema's types, not the requested ones, fixes their order and searches a
    // type once even if it is requested twice. The sort is stable, so items of equal rank keep
    // that order. Items without a life context pass that filter whatever was asked for.
    const found = globalSearchResultTypeSchema.options
      .filter((type) => types.includes(type))
      .flatMap((type) =>
        sources[type](call)
          .filter((item) => !lifeContext || !item.lifeContext || item.lifeContext === lifeContext)
          .map((item) => ({ type, item, rank: rankOf(item, wanted) })),
      )
      .filter(({ rank }) => rank !== -1)
      .sort((a, b) => a.rank - b.rank);
    // The limit applies after sorting, so it drops the weakest matches, and only the remaining
    // items are parsed.
    return { results: found.slice(0, limit).map(({ type, item }) => toResult(type, item, wanted)) };
  },
});
