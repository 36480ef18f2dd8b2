import type { z } from "zod";
import type { ErrorCode } from "../errors/codes";

/**
 * One request of the service: its method and path, the record it takes and the record it answers.
 * The client, the handler, the bridge's types and the local service's route all follow from it.
 */
export interface Operation {
  /** A place with a question mark may be left empty, and then goes with the word before it: "/teams/:teamId?". */
  readonly route: `${"GET" | "POST" | "PATCH" | "PUT" | "DELETE"} /${string}`;
  /** Sent in the order of its fields; what it does not name is not sent. */
  readonly query?: z.ZodObject;
  readonly body?: z.ZodType;
  /** The field of the record that callers give, or the fields in their order, by value alone. */
  readonly field?: string | readonly string[];
  /** Without one the answer is whatever the service sent. */
  readonly answer?: z.ZodType;
  /** Without a record of its own it is sent with an empty one, not with none. */
  readonly emptyBody?: true;
  /** The body, or the query, is checked and completed before it is sent. Otherwise the service is the judge. */
  readonly checked?: true;
  /** Brings the record that callers give into the service's form. */
  readonly prepare?: (record: unknown) => unknown;
  /** The refusal that says there was nothing left to remove, which is as good as removed. */
  readonly gone?: ErrorCode;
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

export function op<const Route extends Operation["route"], const Parts extends Omit<Operation, "route">>(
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

type PlaceValue<Place extends string> = Place extends `${string}?` ? string | null : string;

type PathValues<Path extends string> = Path extends `${string}/:${infer Place}/${infer Rest}`
  ? [value: PlaceValue<Place>, ...PathValues<`/${Rest}`>]
  : Path extends `${string}/:${infer Place}`
    ? [value: PlaceValue<Place>]
    : [];

type InputOf<Op> = Op extends { body: infer Schema extends z.ZodType } | { query: infer Schema extends z.ZodType }
  ? z.input<Schema>
  : never;

type FieldOf<Rec, Field> = Field extends readonly [infer First, ...infer Others]
  ? [...FieldOf<Rec, First>, ...FieldOf<Rec, Others>]
  : Field extends keyof Rec
    ? undefined extends Rec[Field]
      ? [value?: Rec[Field]]
      : [value: Rec[Field]]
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
export type Arguments<Op extends Operation> = [
  ...PathValues<Op["route"]>,
  ...(Op extends { field: infer Field } ? FieldOf<InputOf<Op>, Field> : RecordOf<Op>),
];

export type Answer<Op extends Operation> = Op extends { answer: infer Schema extends z.ZodType }
  ? z.output<Schema>
  : unknown;

/** What a domain's operations look like to whoever calls them. */
export type Client<Of extends Domain> = {
  readonly [Name in keyof Of["operations"]]: (
    ...args: Arguments<Of["operations"][Name]>
  ) => Promise<Answer<Of["operations"][Name]>>;
};
