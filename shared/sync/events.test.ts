import { expect, it } from "vitest";
import { apiBaseToSyncStreamUrl, consumeSyncSseBuffer, type SyncEvent } from "./events";

const occurredAt = "2026-03-12T08:00:00.000Z";
const frame = (record: object) => `data: ${JSON.stringify({ occurredAt, ...record })}\n\n`;

const stream = [
  ": connected\n\n",
  frame({ type: "tasks.changed", lifeContext: "personal", shade: "blue" }),
  frame({ type: "weather.changed" }),
  frame({ type: "goals.changed", occurredAt: "2026-03-12T08:00:00+01:00" }),
  "data: {not json}\n\ndata:   \n\n",
  ` data: ${JSON.stringify({ type: "teams.changed", occurredAt })}\n\n`,
  `event: change\nid: 7\n${frame({ type: "team.typing.changed", userName: "Zoë", isTyping: true })}`,
  `data: {"type":"teams.changed",\ndata: "occurredAt":"${occurredAt}"}\n\n`,
  frame({ type: "habits.changed" }),
].join("");

const expected = [
  { type: "tasks.changed", lifeContext: "personal", occurredAt },
  { type: "team.typing.changed", userName: "Zoë", isTyping: true, occurredAt },
  { type: "habits.changed", occurredAt },
];

function read(chunks: Uint8Array[]): SyncEvent[] {
  const events: SyncEvent[] = [];
  const decoder = new TextDecoder();
  let rest = "";
  for (const chunk of chunks) {
    rest = consumeSyncSseBuffer(rest + decoder.decode(chunk, { stream: true }), (event) => events.push(event));
  }
  expect(rest).toBe("");
  return events;
}

it.each([
  ["LF", stream],
  ["CR LF", stream.replaceAll("\n", "\r\n")],
])("reads every valid event once and in order, wherever the event stream is split (%s)", (_, text) => {
  const bytes = new TextEncoder().encode(text);
  for (let cut = 0; cut <= bytes.length; cut++) {
    expect(read([bytes.slice(0, cut), bytes.slice(cut)])).toEqual(expected);
  }
  expect(read([...bytes].map((byte) => Uint8Array.of(byte)))).toEqual(expected);
});

it("delivers the following events even if a listener throws an error", () => {
  const seen: string[] = [];
  consumeSyncSseBuffer(stream, ({ type }) => {
    seen.push(type);
    throw new Error("listener");
  });
  expect(seen).toEqual(expected.map(({ type }) => type));
});

it.each([
  ["https://api.example.com/api/v1", "https://api.example.com/api/v1/sync/stream"],
  ["http://me:pw@localhost:4000/api/v1/?trace=1", "http://me:pw@localhost:4000/api/v1/sync/stream"],
  ["https://api.example.com/", "https://api.example.com/sync/stream"],
])("finds the address of the event stream for the service %s", (base, url) => {
  expect(apiBaseToSyncStreamUrl(base)).toBe(url);
});
