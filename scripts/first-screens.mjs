// Left to itself the bundler makes a file of every piece that two pages share: 140 of them before the first task shows.

/** No start needs one, though it has their modules' other halves (`schemas-apart.mjs`). */
const SCHEMAS = /\/zod\/|\?part=schemas$/;
const SIGN_IN = /\/auth\/.*-page\.tsx$/;
const WINDOW = /\/(shell\/routes\/authenticated-routes\.tsx|shell\/warm-boot-caches\.ts)$/;
const TASKS = /\/tasks\/page\/tasks-page\.tsx$/;
const TODAY = /\/today\/home\/(home-page\.tsx|day\/warm\.ts)$/;
const INVITATION = /\/teams\/joining\/invite-page\.tsx$/;

/** Whether a module is one of these, or imported by them however indirectly. */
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
  isNeededBy(SIGN_IN, id, graph) && !isNeededBy(WINDOW, id, graph) ? "sign-in" : null;

/**
 * Most starts show the tasks or Today, so what both need comes with the window. So does what an invitation shares with
 * the tasks, or a guest would load all of that page.
 */
const windowAndFirstPages = (id, graph) =>
  WINDOW.test(id) ||
  (isNeededBy(TASKS, id, graph) && (isNeededBy(TODAY, id, graph) || isNeededBy(INVITATION, id, graph)))
    ? "window"
    : null;

/**
 * One file for each step of a launch. Each takes what it imports, unless one above it has that already.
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
  // Else a page that needs one schema would load every page whose constants some schema uses.
  { name: "records", test: /\/shared\//, includeDependenciesRecursively: false },
];
