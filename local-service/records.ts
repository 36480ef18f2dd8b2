import { isDeepStrictEqual } from "node:util";
import type { LifeContext } from "@shared/common/life-context";
import type { ErrorCode } from "@shared/errors/codes";
import type { TeamGuestGrants } from "@shared/teams/members";
import { z } from "zod";
import { type Member, mayChange, mayDelete, mayRead, type Row, roleAmong, type Shared } from "./access";
import { newId } from "./ids";
import { type ListQuery, pageOf } from "./listing";
import { refuse } from "./refusal";
import type { Caller } from "./routes";
import type { Service } from "./state";
import type { ServiceEvent } from "./stream";

interface Common extends Shared {
  id: string;
  lifeContext?: LifeContext | undefined;
  archivedAt?: string | null | undefined;
}

interface Options<Rec> {
  /** The error if a record doesn't exist or the user may not see it. */
  missing: ErrorCode;
  event?: ServiceEvent["type"];
  /** The event for records of teams, if it isn't the same. */
  teamEvent?: ServiceEvent["type"];
  /** What the event contains besides the team or the life context. */
  eventDetails?: (record: { id: string; channelId?: string; projectId?: string | null }) => Partial<ServiceEvent>;
  /** The error if anybody but the owner changes who can see the record. */
  sharingForbidden?: ErrorCode;
  /** Who may change a record, if it isn't the usual rule. */
  mayChange?: typeof mayChange;
  /** The files attached to a record. A team's file library lists them too. */
  filesOf?: (record: Rec) => readonly { id: string }[];
  /** Whether a guest may see a record. Without this, guests see everything that the team's members see. */
  isGranted?: (grants: TeamGuestGrants, record: Rec, userId: string) => boolean;
}

export type Place = Pick<Row<unknown>, "owner" | "team">;

const SHARING_FIELDS = ["visibility", "sharedWithUserIds", "memberAccess", "editorUserIds"];

type BlankKey<Rec> = {
  [Key in keyof Rec]-?: null extends Rec[Key] ? Key : never[] extends Rec[Key] ? Key : never;
}[keyof Rec];
type RequiredKey<Rec> = { [Key in keyof Rec]-?: undefined extends Rec[Key] ? never : Key }[keyof Rec];
type Kept = "id" | "lifeContext" | "userId" | "teamId" | "createdAt" | "updatedAt";

/** The fields to pass for a new record: those that aren't in its request, can't be empty and aren't filled in here. */
type Missing<Draft, Body> = Omit<Draft, BlankKey<Draft> | Kept | RequiredKey<Body>> & Partial<Draft>;
type Rest<Draft, Body> =
  object extends Missing<Draft, Body> ? [rest?: Missing<Draft, Body>] : [rest: Missing<Draft, Body>];

/** Returns the value for a missing field: undefined, null or an empty list, whichever its schema accepts. */
const blankOf = (field: z.core.$ZodType): null | [] | undefined =>
  [undefined, null, [] satisfies []].find((blank) => z.safeParse(field, blank).success);

/** All collections by name, for the controls. */
export const collections = new Map<string, Pick<Records<Common>, "all" | "insert" | "insertMany" | "changeById">>();

/**
 * A collection of one kind of record, both personal and of teams. Its methods can be used as handlers: they check the
 * user's rights, fill in missing fields and send events.
 */
export class Records<Rec extends Common, Draft = Rec> {
  readonly #rows = new WeakMap<Service, Map<string, Row<Rec>>>();
  readonly #blanks: object;

  constructor(
    readonly name: string,
    readonly schema: z.ZodObject & z.ZodType<Rec, Draft>,
    readonly options: Options<NoInfer<Rec>>,
  ) {
    this.#blanks = Object.fromEntries(Object.entries(schema.shape).map(([name, field]) => [name, blankOf(field)]));
    collections.set(name, this);
  }

  readonly list = (call: Caller & { query?: ListQuery }, where: (record: Rec) => boolean = () => true): Rec[] =>
    this.page(call, where).items;

  /** Without a team, the list only contains personal records. */
  readonly page = (
    { service, user, team, query = {} }: Caller & { query?: ListQuery },
    where: (record: Rec) => boolean = () => true,
  ): { items: Rec[]; nextCursor?: string } => {
    const reader = readerIn(service, team?.id ?? null, user.id);
    const visible = this.all(service)
      .filter((row) => row.team === (team?.id ?? null) && this.isReadable(row, reader))
      .map((row) => row.record)
      .filter(where);
    return pageOf(visible, this.schema.shape, query);
  };

  readonly get = (call: Caller): Rec => this.reach(call).record;

  readonly create = <Body extends object>(call: Caller & { body: Body }, ...[rest]: Rest<Draft, Body>): Rec => {
    const { service, user, team, body } = call;
    const teamId = team?.id ?? ("teamId" in body && isTeamId(body.teamId) ? body.teamId : null);
    this.#checkNewTeam(service, user.id, teamId);
    const draft = { ...(team && { lifeContext: team.lifeContext }), ...rest, ...body };
    return this.insert(service, { owner: user.id, team: teamId }, draft);
  };

  readonly update = (call: Caller & { body: object }, changes: object = {}): Rec => {
    const row = this.reach(call, this.options.mayChange ?? mayChange);
    const next = { ...call.body, ...changes };
    const { sharingForbidden } = this.options;
    if (sharingForbidden && row.owner !== call.user.id && changesSharing(row.record, next)) {
      refuse(403, sharingForbidden);
    }
    return this.change(call.service, row, next, call.user.id);
  };

  readonly delete = (call: Caller): { message: string } => {
    this.remove(call.service, this.reach(call, mayDelete));
    return { message: "Deleted" };
  };

  /** Returns the record in the request's path, if the user has the right to it. */
  reach({ service, user, team, id }: Caller, may = mayRead, recordId = id): Row<Rec> {
    const row = this.find(service, recordId);
    const reader = readerIn(service, row?.team ?? null, user.id);
    if (!row || (team && row.team !== team.id) || !this.isReadable(row, reader)) {
      return refuse(404, this.options.missing);
    }
    return may(row, user.id, reader.role) ? row : refuse(403, "FORBIDDEN");
  }

  isReadable(row: Row<Rec>, { userId, role, guestGrants }: Reader): boolean {
    const { isGranted } = this.options;
    const isWithheld = role === "guest" && isGranted && !(guestGrants && isGranted(guestGrants, row.record, userId));
    return !isWithheld && mayRead(row, userId, role);
  }

  // The methods from here on check no rights. They are for seeds, controls and what the service does by itself.

  all(service: Service): Row<Rec>[] {
    return [...this.#open(service).values()];
  }

  find(service: Service, id: string): Row<Rec> | undefined {
    return this.#open(service).get(id);
  }

  insert(service: Service, place: Place, draft: object): Rec {
    const row = this.#keep(service, place, draft);
    this.#announce(service, row);
    return row.record;
  }

  /** Adds several records and changes others, with one event for all. */
  insertMany(
    service: Service,
    place: Place,
    drafts: readonly object[],
    changed: readonly { row: Row<Rec>; changes: object }[] = [],
  ): Rec[] {
    for (const { row, changes } of changed) {
      row.record = this.#changed(row, changes);
    }
    const rows = drafts.map((draft) => this.#keep(service, place, draft));
    this.#announce(service, ...[...changed.map(({ row }) => row), ...rows].slice(-1));
    return rows.map(({ record }) => record);
  }

  #changed({ record }: Row<Rec>, changes: object): Rec {
    return this.schema.parse({ ...record, updatedAt: new Date().toISOString(), ...changes, id: record.id });
  }

  #keep(service: Service, { owner, team }: Place, draft: object): Row<Rec> {
    const now = new Date().toISOString();
    const kept = { id: newId(), createdAt: now, updatedAt: now };
    const given = Object.fromEntries(Object.entries(draft).filter(([, value]) => value !== undefined));
    const record = this.schema.parse({ ...this.#blanks, ...kept, ...given, userId: owner, teamId: team });
    const row = { owner, team, record };
    this.#open(service).set(record.id, row);
    return row;
  }

  change(service: Service, row: Row<Rec>, changes: object, byUserId = row.owner): Rec {
    const before = { ...row };
    const team = "teamId" in changes && isTeamId(changes.teamId) ? changes.teamId : row.team;
    if (team !== row.team) {
      if (byUserId !== row.owner) {
        refuse(403, "FORBIDDEN");
      }
      this.#checkNewTeam(service, byUserId, team);
    }
    const record = this.#changed(row, changes);
    row.team = team;
    row.record = record;
    this.#announce(service, row, before);
    return record;
  }

  /** Makes the same changes to several records, with one event for all. It can't move them to another team. */
  changeMany(service: Service, rows: readonly Row<Rec>[], changes: object): void {
    for (const row of rows) {
      row.record = this.#changed(row, changes);
    }
    this.#announce(service, ...rows);
  }

  changeById(service: Service, id: string, changes: object): Rec {
    return this.change(service, this.find(service, id) ?? refuse(404, this.options.missing), changes);
  }

  remove(service: Service, row: Row<Rec>): void {
    this.removeMany(service, [row]);
  }

  /** Deletes several records, with one event for all. */
  removeMany(service: Service, rows: readonly Row<Rec>[]): void {
    for (const row of rows) {
      this.#open(service).delete(row.record.id);
    }
    this.#announce(service, ...rows);
  }

  #checkNewTeam(service: Service, userId: string, teamId: string | null): void {
    const role = teamId ? roleAmong(service.membersOf(teamId), userId) : "owner";
    if (role === null) {
      refuse(404, "TEAM_NOT_FOUND");
    }
    if (role === "guest") {
      refuse(403, "FORBIDDEN");
    }
  }

  #open(service: Service): Map<string, Row<Rec>> {
    const open = this.#rows.get(service);
    if (open) {
      return open;
    }
    const rows = new Map<string, Row<Rec>>();
    this.#rows.set(service, rows);
    // Records that were saved before a field was added to their schema lack it.
    const record = z.record(z.string(), z.unknown()).transform((saved) => ({ ...this.#blanks, ...saved }));
    const rowSchema = z.object({ owner: z.string(), team: z.string().nullable(), record: record.pipe(this.schema) });
    for (const saved of service.store.open(this.name, () => [...rows.values()])) {
      const row = rowSchema.safeParse(saved);
      if (row.success) {
        rows.set(row.data.record.id, row.data);
      } else {
        console.error(`Left out one of the saved ${this.name}, which no longer fits:`, z.prettifyError(row.error));
      }
    }
    return rows;
  }

  /** Sends one event to each user who could see the record before or can see it now. */
  #announce(service: Service, ...states: Row<Rec>[]): void {
    service.store.changed();
    const told = new Set<string>();
    const files = new Set(states.map((row) => this.#listFiles(row)));
    // A single state means that the record is new or deleted.
    const changesLibrary = files.size > 1 || (states.length === 1 && !files.has(""));
    for (const row of states) {
      const type = (row.team && this.options.teamEvent) || this.options.event;
      if (!type) {
        return;
      }
      const { lifeContext } = row.record;
      const place = row.team ? { teamId: row.team } : lifeContext && { lifeContext };
      const events: ServiceEvent[] = [{ type, ...place, ...this.options.eventDetails?.(row.record) }];
      if (row.team && changesLibrary) {
        events.push({ type: "team.files.changed", teamId: row.team });
      }
      const people = row.team ? service.membersOf(row.team) : [{ userId: row.owner, role: null }];
      for (const reader of people) {
        for (const event of this.isReadable(row, reader) ? events : []) {
          const news = reader.userId + JSON.stringify(event);
          if (!told.has(news)) {
            told.add(news);
            service.streams.send(reader.userId, event);
          }
        }
      }
    }
  }

  #listFiles({ team, record }: Row<Rec>): string {
    const ids = this.options.filesOf?.(record).map(({ id }) => id) ?? [];
    return ids.length > 0 ? [team, ...ids].join() : "";
  }
}

type Reader = Omit<Member, "role"> & { role: Member["role"] | null };

/** Returns the user as a member of the team. The role is null if they aren't one. */
export const readerIn = (service: Service, teamId: string | null, userId: string): Reader =>
  (teamId && service.membersOf(teamId).find((member) => member.userId === userId)) || { userId, role: null };

const changesSharing = (record: object, changes: object): boolean =>
  Object.entries(changes).some(
    ([field, value]) =>
      SHARING_FIELDS.includes(field) && value !== undefined && !isDeepStrictEqual(value, Reflect.get(record, field)),
  );

const isTeamId = (value: unknown): value is string | null => value === null || typeof value === "string";
