/*
 * Prints the compressed size of the app's scripts beside the aim for each, with the largest page
 * first, and doesn't fail when one is over.
 */
import { it } from "vitest";
import {
  FIRST_PAGE_LIMIT_KB,
  measureScripts,
  OWN_SCRIPT_LIMIT_KB,
  type ScriptSize,
  SIGNED_IN_LIMIT_KB,
} from "../script-sizes";
import { printTable } from "./figures";

const row = ({ kB, files }: ScriptSize, limit: number) => ({ "kB compressed": kB, aim: `under ${limit}`, files });

it("weighs the scripts", async () => {
  const { signIn, signedIn, today, pages } = await measureScripts();
  // For Today, the aim after the spread replaces the one from row, which would name the limit.
  printTable("All script of a first page", {
    "sign-in": row(signIn, FIRST_PAGE_LIMIT_KB),
    "tasks, signed in": row(signedIn, SIGNED_IN_LIMIT_KB),
    "Today, signed in": { ...row(today, SIGNED_IN_LIMIT_KB), aim: "no more than the tasks" },
  });
  printTable(
    "Script of each page's own",
    Object.fromEntries(pages.sort((a, b) => b.kB - a.kB).map((page) => [page.name, row(page, OWN_SCRIPT_LIMIT_KB)])),
  );
});
