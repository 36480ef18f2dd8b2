import type { z } from "zod";

/**
 * One request of the service: its method and path, the record it takes and the record it answers.
 * The client, the handler, the bridge's types and the local service's route all follow from it.
 */
export interface Operation {
  readonly route: `${"GET" | "POST" | "PATCH" | "PUT" | "DELETE"} /${string}`;
  /** Sent in the order of its fields; what it does not name is not sent. */
  readonly query?: z.ZodObject;
  readonly body?: z.ZodType;
  /** Without one the answer is whatever the service sent. */
  readonly answer?: z.ZodType;
  /** The body is checked, and trimmed, before it is sent. Otherwise the service is the judge. */
  readonly checked?: true;
  /** Equal reads that run at the same time share one request. */
  readonly shared?: true;
  /** Sent without the session's token. */
  readonly anonymous?: true;
  /** A refusal says nothing about the session. */
  readonly suppressUnauthorized?: true;
  readonly headers?: Readonly<Record<string, string>>;
}

export interface Domain<Operations extends Record<string, Operation> = Record<string, Operation>> {
  readonly name: string;
  readonly operations: Operations;
}

export function op<const Route extends Operation["route"], Parts extends Omit<Operation, "route">>(
  route: Route,
  parts: Parts,
): Parts & { readonly route: Route } {
  return { ...parts, route };
}

export function domain<const Name extends string, Operations extends Record<string, Operation>>(
  name: Name,
  operations: Operations,
) {
  return { name, operations };
}

type PathValues<Path extends string> = Path extends `${string}/:${string}/${infer Rest}`
  ? [value: string, ...PathValues<`/${Rest}`>]
  : Path extends `${string}/:${string}`
    ? [value: string]
    : [];

/** A query whose fields are all optional can be left out; a body only where its schema allows none. */
type RecordOf<Op extends Operation> = Op extends { body: infer Schema extends z.ZodType }
  ? undefined extends z.input<Schema>
    ? [record?: z.input<Schema>]
    : [record: z.input<Schema>]
  : Op extends { query: infer Schema extends z.ZodType }
    ? object extends z.input<Schema>
      ? [record?: z.input<Schema>]
      : [record: z.input<Schema>]
    : [];

/** The path's values in order, then at most one record. */
export type Arguments<Op extends Operation> = [...PathValues<Op["route"]>, ...RecordOf<Op>];

export type Answer<Op extends Operation> = Op extends { answer: infer Schema extends z.ZodType }
  ? z.output<Schema>
  : unknown;

/** What a domain's operations look like to whoever calls them. */
export type Client<Of extends Domain> = {
  readonly [Name in keyof Of["operations"]]: (
    ...args: Arguments<Of["operations"][Name]>
  ) => Promise<Answer<Of["operations"][Name]>>;
};
