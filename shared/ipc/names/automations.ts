import type { NamesOf } from "../requests";

export const automationsNames: NamesOf<"automations"> = {
  listRules: "service",
  getRule: "service",
  createRule: "service",
  updateRule: "service",
  deleteRule: "service",
  testRule: "service",
  listRuns: "service",
};
