import type { LifeContext } from "@shared/common/life-context";

type Listener<Detail> = (detail?: Detail) => void;

/** Adds a listener and returns a function that removes it. */
export type SubscribeDataChanged<Detail> = (listener: Listener<Detail>) => () => void;

/**
 * An event inside this window that says "this kind of data has changed". Dispatching runs all listeners before it
 * returns. A field that is missing in the detail means "any": without a `teamId`, every team may be concerned.
 */
export function windowEvent<Detail>(name: string): [dispatch: (detail?: Detail) => void, SubscribeDataChanged<Detail>] {
  return [
    (detail) => void window.dispatchEvent(new CustomEvent(name, { detail })),
    (listener) => {
      const hear = (event: Event) => listener(event instanceof CustomEvent ? (event.detail ?? undefined) : undefined);
      window.addEventListener(name, hear);
      return () => window.removeEventListener(name, hear);
    },
  ];
}

const dataChanged = <Detail>(domain: string) => windowEvent<Detail>(`tarnivex:${domain}-data-changed`);

interface OfLifeContext {
  lifeContext?: LifeContext | undefined;
}

interface OfTeam {
  teamId?: string | undefined;
}

interface OfChannel extends OfTeam {
  channelId?: string | undefined;
}

interface FromCache {
  /** The shared cache already holds the new state: copy it instead of asking the service. */
  syncFromCache?: boolean;
}

interface Forced {
  /** Reload even data that still counts as fresh. */
  force?: boolean;
}

export interface TasksChanged extends OfLifeContext, OfTeam, FromCache, Forced {
  /**
   * For changes that the service announced: "echo" is probably this window's own write, whose answer the lists already
   * have.
   */
  origin?: "echo" | "elsewhere";
}

export interface TeamsChanged extends OfTeam, Forced {
  /** What to reload: "core" is the team's own fields, "full" is everything, the list of teams included. */
  scope?: "core" | "members" | "channels" | "subgroups" | "full";
  deleted?: boolean;
}

interface TypingChanged extends OfChannel {
  userId?: string | undefined;
  userName?: string | undefined;
  isTyping?: boolean | undefined;
  occurredAt?: string | undefined;
}

interface CallsChanged extends OfChannel {
  callId?: string;
  /** "local" means that this window's own call changed, and that the cache of active calls is up to date. */
  source?: string;
}

export const [dispatchTasksDataChanged, onTasksDataChanged] = dataChanged<TasksChanged>("tasks");
export const [dispatchProjectsDataChanged, onProjectsDataChanged] = dataChanged<
  OfLifeContext & OfTeam & FromCache & { projectId?: string | undefined }
>("projects");
export const [dispatchCategoriesDataChanged, onCategoriesDataChanged] = dataChanged<OfLifeContext>("categories");
export const [dispatchHabitsDataChanged, onHabitsDataChanged] = dataChanged<never>("habits");
export const [dispatchGoalsDataChanged, onGoalsDataChanged] = dataChanged<never>("goals");
export const [dispatchRoutinesDataChanged, onRoutinesDataChanged] = dataChanged<FromCache>("routines");
export const [dispatchRecurringTasksDataChanged, onRecurringTasksDataChanged] = dataChanged<never>("recurring-tasks");
export const [dispatchNotesDataChanged, onNotesDataChanged] = dataChanged<OfLifeContext>("notes");
export const [dispatchTemplatesDataChanged, onTemplatesDataChanged] = dataChanged<OfLifeContext & OfTeam>("templates");
export const [dispatchPlanningPrefsDataChanged, onPlanningPrefsDataChanged] = dataChanged<never>("planning-prefs");

export const [dispatchTeamsDataChanged, onTeamsDataChanged] = dataChanged<TeamsChanged>("teams");
export const [dispatchMessagesDataChanged, onMessagesDataChanged] = dataChanged<OfChannel>("messages");
export const [dispatchTypingDataChanged, onTypingDataChanged] = dataChanged<TypingChanged>("typing");
export const [dispatchCallsDataChanged, onCallsDataChanged] = dataChanged<CallsChanged>("calls");
export const [dispatchTeamNotesDataChanged, onTeamNotesDataChanged] = dataChanged<OfTeam>("team-notes");
export const [dispatchTeamFilesDataChanged, onTeamFilesDataChanged] = dataChanged<OfTeam>("team-files");
export const [dispatchTeamPresenceDataChanged, onTeamPresenceDataChanged] = dataChanged<OfTeam>("team-presence");

export const [dispatchSupportTicketsDataChanged, onSupportTicketsDataChanged] = dataChanged<{
  ticketId?: string | undefined;
}>("support-tickets");
export const [dispatchApprovalsDataChanged, onApprovalsDataChanged] = dataChanged<{
  rootTeamId?: string | undefined;
  force?: boolean;
}>("approvals");

export const NOTIFICATIONS_INVALIDATE_EVENT = "notifications:invalidate";
/** Asks the inbox, and everything else that shows notifications, to reload. */
export const [emitNotificationsInvalidate, onNotificationsInvalidate] =
  windowEvent<never>(NOTIFICATIONS_INVALIDATE_EVENT);
