import { posix } from "node:path";
import { expect, it } from "vitest";

const SOURCES = import.meta.glob<string>(["./{base,data,kit}/**/*.{ts,tsx}", "!**/*.test.*"], {
  query: "?raw",
  import: "default",
  eager: true,
});

/** From the lowest. Every other folder lies above them. */
const FLOORS = ["base", "data", "kit"];

function floorOf(path: string): number {
  const floor = FLOORS.indexOf(posix.normalize(path).split("/")[0] ?? "");
  return floor === -1 ? FLOORS.length : floor;
}

it("lets nothing that all screens stand on import what stands on it", () => {
  const imports = Object.entries(SOURCES).flatMap(([file, source]) =>
    [...source.matchAll(/(?:from |import |import\()"(\.[^"]*)"/g)].map(([, path = ""]) => ({
      file,
      imported: posix.join(posix.dirname(file), path),
    })),
  );
  expect(imports).not.toEqual([]);
  expect(imports.filter(({ file, imported }) => floorOf(imported) > floorOf(file))).toEqual([]);
});
