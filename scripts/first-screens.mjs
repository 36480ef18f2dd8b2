// Without these groups, the first task would need 140 files, one for each piece that two pages share.

/** Schemas aren't needed at the start. `schemas-apart.mjs` separates them from the rest of their modules. */
const SCHEMAS = /\/zod\/|\?part=schemas$/;
const SIGN_IN = /\/auth\/.*-page\.tsx$/;
const WINDOW = /\/(shell\/routes\/authenticated-routes\.tsx|shell\/warm-boot-caches\.ts)$/;
const TASKS = /\/tasks\/page\/tasks-page\.tsx$/;
const TODAY = /\/today\/home\/(home-page\.tsx|day\/warm\.ts)$/;
const INVITATION = /\/teams\/joining\/invite-page\.tsx$/;

/** Whether a module is one of the roots or is imported by one, directly or indirectly. */
function isNeededBy(roots, id, graph) {
  const users = new Set([id]);
  for (const user of users) {
    if (roots.test(user)) {
      return true;
    }
    for (const importer of graph.getModuleInfo(user)?.importers ?? []) {
      users.add(importer);
    }
  }
  return false;
}

const signInAlone = (id, graph) =>
  isNeededBy(SIGN_IN, id, graph) && ![WINDOW, TASKS, TODAY].some((roots) => isNeededBy(roots, id, graph))
    ? "sign-in"
    : null;

/**
 * Most starts show the tasks or Today, so what both need is loaded with the window. So is what an invitation shares
 * with the tasks, because guests would otherwise load the whole tasks page.
 */
const windowAndFirstPages = (id, graph) =>
  WINDOW.test(id) ||
  (isNeededBy(TASKS, id, graph) && (isNeededBy(TODAY, id, graph) || isNeededBy(INVITATION, id, graph)))
    ? "window"
    : null;

/**
 * One file for each step of the start. Each contains everything it imports that isn't in a file above.
 * @type {import("vite").Rolldown.CodeSplittingGroup[]}
 */
export const FIRST_SCREENS = [
  { name: "schemas", test: SCHEMAS, includeDependenciesRecursively: false },
  { name: "start", tags: ["$initial"] },
  { name: signInAlone, debugName: "sign-in", includeDependenciesRecursively: false },
  { name: "sign-in-and-window", test: SIGN_IN },
  { name: windowAndFirstPages, debugName: "window" },
  { name: "tasks", test: TASKS },
  { name: "today", test: TODAY },
  // Otherwise, a page would need a file for each combination of controls that it shares with others.
  { name: "controls", test: /\/interface\/kit\//, minShareCount: 5, includeDependenciesRecursively: false },
  // Otherwise, a page that needs one schema would load all pages whose constants are used by a schema.
  { name: "records", test: /\/shared\//, includeDependenciesRecursively: false },
];
