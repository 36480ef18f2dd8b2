import { parseAst } from "vite";
import { expect, it } from "vitest";

const SOURCES = import.meta.glob<string>(["./*/**/*.{ts,tsx}", "!./{testing,kit/gallery}/**", "!**/*.test.*"], {
  query: "?raw",
  import: "default",
  eager: true,
});

interface Node {
  type: string;
  start: number;
  end: number;
  [part: string]: unknown;
}

const isNode = (part: unknown): part is Node => typeof part === "object" && part !== null && "type" in part;

/** The node with everything inside it. */
function* walk(part: unknown): Generator<Node> {
  if (isNode(part)) {
    yield part;
  }
  if (typeof part === "object" && part !== null) {
    for (const inner of Object.values(part)) {
      yield* walk(inner);
    }
  }
}

const nameOf = (part: unknown) => (isNode(part) && typeof part.name === "string" ? part.name : "");
const callsOf = (part: unknown) => [...walk(part)].filter(({ type }) => type === "CallExpression");
const argumentsOf = (call: Node) => (Array.isArray(call.arguments) ? call.arguments : []);
const namesIn = (part: unknown) => [...walk(part)].map(nameOf).filter(Boolean);

/** How functions that only read are named. Nobody misses their failure after leaving the screen. */
const READS = /^(ask|fetch|find|get|list|load|open|preview|read)([A-Z]|$)/;

const calleeNamesIn = (part: unknown) =>
  callsOf(part).map(({ callee }) => nameOf(callee) || nameOf(isNode(callee) && callee.property));

interface FailureHandler {
  /** What may fail first. */
  tried: unknown;
  caught: unknown;
  body: unknown;
}

const failureHandlersOf = (file: readonly Node[]): FailureHandler[] =>
  file.flatMap((node) => {
    if (node.type === "TryStatement" && isNode(node.handler)) {
      const tried = [...walk(node.block)].find(({ type }) => type === "AwaitExpression") ?? node.block;
      return { tried, caught: node.handler.param, body: node.handler.body };
    }
    const [method] = node.type === "CallExpression" && isNode(node.callee) ? [nameOf(node.callee.property)] : [];
    const handler = method === "catch" ? argumentsOf(node)[0] : method === "then" && argumentsOf(node)[1];
    return isNode(handler) ? { tried: node.callee, caught: handler.params, body: handler.body ?? handler } : [];
  });

/** Setters of a component's state, and functions of the same file that pass their own arguments on to one. */
function stateSettersOf(file: readonly Node[]): Set<string> {
  const setters = new Set<string>();
  for (const { type, id, init } of file) {
    if (type === "VariableDeclarator" && isNode(id) && isNode(init) && nameOf(init.callee) === "useState") {
      const [, setter] = Array.isArray(id.elements) ? id.elements : [];
      setters.add(nameOf(setter));
    }
  }
  // Of states that never change.
  setters.delete("");
  const functions = file.flatMap(({ type, id, init, params, body }) => {
    const made = type === "VariableDeclarator" && isNode(init) ? init : { params, body };
    return nameOf(id) && Array.isArray(made.params) ? { name: nameOf(id), made } : [];
  });
  for (let known = -1; known < setters.size; ) {
    known = setters.size;
    for (const { name, made } of functions) {
      if (putsIntoState(made.body, namesIn(made.params), setters)) {
        setters.add(name);
      }
    }
  }
  return setters;
}

function putsIntoState(body: unknown, values: readonly string[], setters: ReadonlySet<string>): boolean {
  const known = new Set(values);
  for (const { type, id, init } of walk(body)) {
    if (type === "VariableDeclarator" && namesIn(init).some((name) => known.has(name))) {
      for (const name of namesIn(id)) {
        known.add(name);
      }
    }
  }
  return callsOf(body).some(
    (call) => setters.has(nameOf(call.callee)) && namesIn(argumentsOf(call)).some((name) => known.has(name)),
  );
}

function findUntold([path, source]: [string, string]): string[] {
  const file = [...walk(parseAst(source, { lang: path.endsWith("x") ? "tsx" : "ts" }))];
  const setters = stateSettersOf(file);
  return failureHandlersOf(file).flatMap(({ tried, caught, body }) => {
    const isKept = setters.has(nameOf(body)) || putsIntoState(body, namesIn(caught), setters);
    const isTold = !isNode(body) || /\btoast\.|\bthrow /.test(source.slice(body.start, body.end));
    const isRead = calleeNamesIn(tried).some((name) => READS.test(name));
    return isKept && !isTold && !isRead ? `${path}:${source.slice(0, body.start).split("\n").length}` : [];
  });
}

const SAVE = "const [error, setError] = useState(null); const show = (text) => setError(text);";

it.each([
  ["try { await window.tasks.update(task); } catch (failure) { setError(word(failure)); }", 1],
  ["save(task).catch((failure) => { const text = word(failure); show(text); });", 1],
  ["save(task).then(close, show);", 1],
  ["save(task).catch((failure) => { setError(null); toast.error(word(failure)); });", 0],
  ["loadTask().catch((failure) => setError(word(failure)));", 0],
])("finds in %s: %i", (code, found) => {
  expect(findUntold(["sample.ts", `${SAVE} async function run() { ${code} }`])).toHaveLength(found);
});

it("never keeps the failure of a write only in the state of a component, which may be gone by then", () => {
  expect(Object.entries(SOURCES).flatMap(findUntold)).toEqual([]);
});
