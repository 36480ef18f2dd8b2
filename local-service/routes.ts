import type { Answer, Domain, Operation } from "@shared/api/operation";
import type { FileAttachment } from "@shared/files/attachments";
import type { z } from "zod";
import type { Account } from "./accounts";
import type { Team } from "./domains/team-records";
import type { Service } from "./state";

interface Request {
  readonly service: Service;
  /** The first id in the path that isn't the team's. It is the record that the request is about. */
  readonly id: string;
  readonly path: Readonly<Record<string, string>>;
  /** Only undefined in requests without a token, which few operations allow. */
  readonly user?: Account;
}

/** A request of a signed-in user. `team` is the one in the path, and the user is a member of it. */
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

/** What a handler receives. The query and the body have been checked, and an uploaded file has been stored. */
export type Call<Op extends Operation> = (Op extends { anonymous: true } ? Request : Caller) & {
  readonly path: Readonly<Record<PlaceIn<Op["route"]>, string>>;
} & (Op extends { query: infer Schema extends z.ZodType } ? { readonly query: z.output<Schema> } : unknown) &
  (Op extends { body: z.ZodFile }
    ? { readonly body: FileAttachment }
    : Op extends { body: infer Schema extends z.ZodType }
      ? { readonly body: z.output<Schema> }
      : unknown);

type Given<Op extends Operation> = Op extends { answer: infer Schema extends z.ZodType } ? z.input<Schema> : Answer<Op>;

/** The handlers of a domain, one for each operation. If one is missing or misspelt, it doesn't compile. */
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

/** Exact paths come before those with placeholders, so that "/tasks/batch-dates" isn't taken for a task. */
export function findRoute(routes: readonly Route[], request: string): Route | undefined {
  return routes
    .filter(({ pattern }) => pattern.test(request))
    .sort((one, other) => one.places.length - other.places.length)[0];
}

export function readPlaces({ pattern, places }: Route, request: string): Record<string, string> {
  const values = pattern.exec(request)?.slice(1) ?? [];
  return Object.fromEntries(places.map((place, index) => [place, decodeURIComponent(values[index] ?? "")]));
}
