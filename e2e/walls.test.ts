import { spawnSync } from "node:child_process";
import { mkdirSync, rmSync, writeFileSync } from "node:fs";
import { afterAll, expect, it } from "vitest";

// Compiles a file by the interface's rules. The folder is inside the tree, so that packages and paths are found.
const folder = "node_modules/.cache/walls";
mkdirSync(folder, { recursive: true });
afterAll(() => rmSync(folder, { recursive: true, force: true }));

function compile(lines: string[]): string {
  writeFileSync(`${folder}/probe.ts`, lines.join("\n"));
  writeFileSync(
    `${folder}/tsconfig.json`,
    JSON.stringify({
      extends: "../../../interface/tsconfig.json",
      compilerOptions: { tsBuildInfoFile: "./build-info", noUnusedLocals: false },
      include: ["probe.ts", "../../../interface", "../../../shared"],
      exclude: ["../../../**/*.test.ts", "../../../**/*.test.tsx"],
    }),
  );
  return spawnSync(process.execPath, [
    "node_modules/typescript/bin/tsc",
    "-p",
    folder,
    "--pretty",
    "false",
  ]).stdout.toString();
}

it("refuses an import from another process, a misspelt request, a missing argument and a wrong field", () => {
  const errors = compile([
    'window.tasks.list({ lifeContext: "personal" }).then(({ tasks }) => tasks[0]?.title);',
    'import "../../../main/base/push";',
    'window.tasks.lst({ lifeContext: "personal" });',
    'window.tasks.update("1");',
    'window.tasks.create({ titel: "A", lifeContext: "personal" });',
    'window.tasks.get("1").then((task) => task.titel);',
  ]);
  const lines = [...errors.matchAll(/probe\.ts\((\d+),/g)].map((match) => Number(match[1]));
  expect([...new Set(lines)].sort(), errors).toEqual([2, 3, 4, 5, 6]);
});
