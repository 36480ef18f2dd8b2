import { posix } from "node:path";
import { expect, it } from "vitest";

const SOURCES = import.meta.glob<string>(["./*/**/*.{ts,tsx}", "../main/*/**/*.ts", "!**/*.test.*"], {
  query: "?raw",
  import: "default",
  eager: true,
});

/** The folders of each floor, beginning with the lowest. Folders on the same floor don't import each other. */
const FLOORS = [
  ["base"],
  ["data"],
  ["kit"],
  ["app"],
  ["auth"],
  ["core/teams", "core/trust-safety"],
  [
    "core/attachments",
    "core/calendar",
    "core/calls",
    "core/company",
    "core/inbox",
    "core/personal",
    "core/planning",
    "core/projects",
    "core/settings",
  ],
  ["integrations", "support"],
  ["tasks"],
  ["personal", "projects", "notes", "messaging"],
  ["today", "calls", "workspace", "archive"],
  ["calendar", "teams"],
  ["company"],
  ["automations", "inbox"],
  ["settings"],
  ["shell"],
  ["start"],
  ["testing"],

  // The main process
  ["../main/base"],
  ["../main/api"],
  ["../main/services"],
  ["../main/auth"],
  ["../main/host"],
];

const roomOf = (path: string) => /^(core\/|\.\.\/main\/)?[^/]+/.exec(posix.normalize(path))?.[0] ?? "";
const floorOf = (path: string) => FLOORS.findIndex((rooms) => rooms.includes(roomOf(path)));
const isAllowed = (file: string, imported: string) =>
  floorOf(file) === -1 || roomOf(imported) === roomOf(file) || floorOf(imported) < floorOf(file);

it("has a floor for every folder", () => {
  const files = Object.keys(SOURCES).filter((file) => floorOf(file) === -1);
  expect([...new Set(files.map(roomOf))], "Add these to a line of FLOORS").toEqual([]);
});

it("lets a room import only from lower floors", () => {
  const imports = Object.entries(SOURCES).flatMap(([file, source]) =>
    [...source.matchAll(/(?:from |import |import\()"(\.[^"]*)"/g)].map(([, path = ""]) => ({
      file,
      imported: posix.join(posix.dirname(file), path),
    })),
  );
  expect(imports).not.toEqual([]);
  expect(imports.filter(({ file, imported }) => !isAllowed(file, imported))).toEqual([]);
});
