import { fileURLToPath } from "node:url";
import { normalizePath, parseAst } from "vite";

const SHARED = normalizePath(fileURLToPath(new URL("../shared/", import.meta.url)));

/**
 * Tells the bundler that creating the values in `shared/` has no side effects, which it can't find out itself. It then
 * leaves out schemas that the interface doesn't use.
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
