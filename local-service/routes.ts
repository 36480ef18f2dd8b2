import type { Answer, Domain, Operation } from "@shared/api/operation";
import type { FileAttachment } from "@shared/files/attachments";
import type { z } from "zod";
import type { Account } from "./accounts";
import type { Team } from "./domains/team-records";
import type { Service } from "./state";

interface Request {
  readonly service: Service;
  /** The path's first value beside the team's: the record that it is about. */
  readonly id: string;
  readonly path: Readonly<Record<string, string>>;
  /** Where anybody may ask, whoever says who he is. */
  readonly user?: Account;
}

/** A signed-in user's request. The team is the path's, and the user is one of its members. */
export interface Caller extends Request {
  readonly user: Account;
  readonly team: Team | null;
}

type NameOf<Place extends string> = Place extends `${infer Name}?` ? Name : Place;

type PlaceIn<Path extends string> = Path extends `${string}/:${infer Place}/${infer Rest}`
  ? NameOf<Place> | PlaceIn<`/${Rest}`>
  : Path extends `${string}/:${infer Place}`
    ? NameOf<Place>
    : never;

/** What a handler gets: the caller, the path's values by name, and the query or body as its schema left it. A file is kept already. */
export type Call<Op extends Operation> = (Op extends { anonymous: true } ? Request : Caller) & {
  readonly path: Readonly<Record<PlaceIn<Op["route"]>, string>>;
} & (Op extends { query: infer Schema extends z.ZodType } ? { readonly query: z.output<Schema> } : unknown) &
  (Op extends { body: z.ZodFile }
    ? { readonly body: FileAttachment }
    : Op extends { body: infer Schema extends z.ZodType }
      ? { readonly body: z.output<Schema> }
      : unknown);

type Given<Op extends Operation> = Op extends { answer: infer Schema extends z.ZodType } ? z.input<Schema> : Answer<Op>;

/** One for each operation of the table: a missing or misspelt one doesn't compile. */
export type Handlers<Of extends Domain> = {
  readonly [Name in keyof Of["operations"]]: (
    call: Call<Of["operations"][Name]>,
  ) => Given<Of["operations"][Name]> | Promise<Given<Of["operations"][Name]>>;
};

type AnyCall = Request & { user?: Account; team: Team | null; query?: unknown; body?: unknown };

export interface Route {
  readonly operation: Operation;
  readonly pattern: RegExp;
  readonly places: readonly string[];
  readonly handle: (call: AnyCall) => unknown;
}

export function serve<Of extends Domain>(api: Of, handlers: Handlers<Of>): Route[];
export function serve(api: Domain, handlers: Record<string, Route["handle"]>): Route[] {
  return Object.entries(api.operations).map(([name, operation]) => {
    const handle = handlers[name];
    if (!handle) {
      throw new Error(`${api.name}.${name} has no handler`);
    }
    const places = [...operation.route.matchAll(/:(\w+)/g)].map(([, place = ""]) => place);
    const path = operation.route.replace(/\/\w+\/:\w+\?/g, (part) => `(?:${part.slice(0, -1)})?`);
    return { operation, pattern: new RegExp(`^${path.replace(/:\w+/g, "([^/]+)")}$`), places, handle };
  });
}

/** A path that is written out goes before one with places: "/tasks/batch-dates" is no task. */
export function findRoute(routes: readonly Route[], request: string): Route | undefined {
  return routes
    .filter(({ pattern }) => pattern.test(request))
    .sort((one, other) => one.places.length - other.places.length)[0];
}

export function readPlaces({ pattern, places }: Route, request: string): Record<string, string> {
  const values = pattern.exec(request)?.slice(1) ?? [];
  return Object.fromEntries(places.map((place, index) => [place, decodeURIComponent(values[index] ?? "")]));
}
