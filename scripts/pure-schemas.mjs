import { fileURLToPath } from "node:url";
import { normalizePath, parseAst } from "vite";

const SHARED = normalizePath(fileURLToPath(new URL("../shared/", import.meta.url)));

/**
 * Schemas stand beside the constants and rules of their records, and the bundler can't know that building one has no
 * effect. Told that nothing in shared/ has any, it leaves out those that the interface would build and never use.
 * @type {import("vite").Plugin}
 */
export const pureSchemas = {
  name: "pure-schemas",
  apply: "build",
  transform(code, id) {
    if (!id.startsWith(SHARED)) {
      return null;
    }
    const marked = parseAst(code)
      .body.flatMap((statement) => (statement.declaration ?? statement).declarations ?? [])
      .filter(({ init }) => init?.type === "CallExpression" || init?.type === "ObjectExpression")
      .reduceRight(
        (text, { init: { start, end } }) =>
          `${text.slice(0, start)}/* @__PURE__ */ (() => (${text.slice(start, end)}))()${text.slice(end)}`,
        code,
      );
    return { code: marked, map: null };
  },
};
