import type { Domain } from "@shared/api/operation";
import { expect, it } from "vitest";
import { readSyntax, type SyntaxNode } from "./testing/syntax";

const SOURCES = import.meta.glob<string>(["./*/**/*.{ts,tsx}", "!**/*.test.*", "!./testing/**"], {
  query: "?raw",
  import: "default",
  eager: true,
});

const isDomain = (value: unknown): value is Domain =>
  typeof value === "object" && value !== null && "operations" in value;

/** The operations marked `once`, such as "tasks.create". */
const ONCE = new Set(
  Object.values(import.meta.glob<object>("../shared/api/*.ts", { eager: true }))
    .flatMap((module) => Object.values(module))
    .filter(isDomain)
    .flatMap(({ name, operations }) =>
      Object.entries(operations).flatMap(([operation, { once }]) => (once ? `${name}.${operation}` : [])),
    ),
);

/** The operation that an expression such as `window.tasks.create` names. Allows for `const api = window.tasks`. */
function readOperation(expression: string, code: string): string {
  const [group = "", name = "", next = ""] = expression.split(".");
  if (group === "window") {
    return `${name}.${next}`;
  }
  const [, , origin = group] =
    [...code.matchAll(/const (\w+) = window\.(\w+);/g)].find(([, own]) => own === group) ?? [];
  return `${origin}.${name}`;
}

const isMakeOnce = (code: string, { type, start }: SyntaxNode) =>
  type === "CallExpression" && /^\w*Once\b/.test(code.slice(start, start + 30));

/** Whether the operation is sent in a property with its name, such as `create` for "slack.createDestination". */
const isPassedOn = (code: string, { type, start }: SyntaxNode, operation: string) =>
  type === "Property" && operation.includes(`.${/^\w+/.exec(code.slice(start))?.[0]}`);

/** The compiler refuses to read the answer elsewhere. It can't see an answer that nobody reads. */
it("sends what isn't safe to repeat only with makeOnce", () => {
  const unsafe = Object.entries(SOURCES)
    // Functions that only pass an answer on, such as those of a `requests.ts`, leave it to the compiler to check callers.
    .filter(([file, code]) => !file.endsWith("/requests.ts") && /\bwindow\b/.test(code))
    .flatMap(([file, code]) =>
      readSyntax(file, code)
        .filter(({ node }) => node.type === "MemberExpression")
        .filter(({ around }) => !around.some((node) => isMakeOnce(code, node)))
        .map(({ node, around }) => ({ operation: readOperation(code.slice(node.start, node.end), code), around }))
        .filter(({ operation }) => ONCE.has(operation))
        .filter(({ operation, around }) => !around.some((node) => isPassedOn(code, node, operation)))
        .map(({ operation }) => `${file}: ${operation}`),
    );
  expect(ONCE).toContain("tasks.create");
  expect(unsafe).toEqual([]);
});
