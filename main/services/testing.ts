import { ipcMain } from "electron";
import { vi } from "vitest";
import { z } from "zod";
import { answerRequestsOf } from "./channels";

const now = new Date().toISOString();
let made = 0;

/**
 * Sample values: for each single field of a request, one of them is valid. Names are new in each call, because many
 * must be unique.
 */
const values = (): unknown[] => {
  made += 1;
  return [
    `Harbour Cycles ${made}`,
    `harbour-${made}`,
    now,
    now.slice(0, 10),
    "09:30",
    "#336699",
    `maja${made}@harbourcycles.com`,
    "https://meet.google.com/abc-defg-hij",
    "ABCD2345",
    "harbour-cycles-harbour-cycles-harbour-cycles",
    new File(["Harbour Cycles"], "opening-hours.txt", { type: "text/plain" }),
    made,
    1,
    true,
    null,
    {},
  ];
};

/** Returns a valid value for fields whose schema doesn't tell what they refer to, such as ids. */
type Known = (field: string) => unknown;

const fits = (schema: z.core.$ZodType, value: unknown) => z.safeParse(schema, value).success;

async function sampleObject(schema: z.ZodObject, known: Known): Promise<object> {
  let record = {};
  for (const [name, field] of Object.entries(schema.shape)) {
    if (!fits(field, undefined)) {
      record = { ...record, [name]: await sampleOf(field, known, name) };
    }
  }
  // Some schemas need at least one of their optional fields.
  for (const [name, field] of Object.entries(schema.shape)) {
    if (fits(schema, record)) {
      break;
    }
    record = { [name]: await sampleOf(field, known, name), ...record };
  }
  return record;
}

/** The smallest value that a schema accepts. */
export async function sampleOf(schema: z.core.$ZodType, known: Known, name = ""): Promise<unknown> {
  const given = await known(name);
  if (given !== undefined && fits(schema, given)) {
    return given;
  }
  const within = (inner: z.core.$ZodType) => sampleOf(inner, known, name);
  if (schema instanceof z.ZodObject) {
    return sampleObject(schema, known);
  }
  if (
    schema instanceof z.ZodOptional ||
    schema instanceof z.ZodNullable ||
    schema instanceof z.ZodDefault ||
    schema instanceof z.ZodPrefault
  ) {
    return within(schema.def.innerType);
  }
  if (schema instanceof z.ZodPipe) {
    return within(schema.def.in instanceof z.ZodTransform ? schema.def.out : schema.def.in);
  }
  if (schema instanceof z.ZodUnion) {
    const candidates = await Promise.all(schema.options.map(within));
    return candidates.find((candidate) => fits(schema, candidate));
  }
  if (schema instanceof z.ZodArray) {
    return fits(schema, []) ? [] : [await within(schema.element)];
  }
  if (schema instanceof z.ZodEnum) {
    return schema.options[0];
  }
  if (schema instanceof z.ZodLiteral) {
    return [...schema.values][0];
  }
  return values().find((value) => fits(schema, value));
}

/** Collects the handlers that are registered after this call. Returns a function that calls one by its channel. */
export function catchHandlers() {
  const handlers = new Map<string, (...args: unknown[]) => unknown>();
  const sender = {};
  answerRequestsOf(sender);
  vi.spyOn(ipcMain, "handle").mockImplementation((channel, handler) => {
    handlers.set(channel, (...args) => Reflect.apply(handler, undefined, [{ sender }, ...args]));
  });
  const call = async (channel: string, ...args: unknown[]) => handlers.get(channel)?.(...args);
  return Object.assign(call, { has: (channel: string) => handlers.has(channel) });
}
