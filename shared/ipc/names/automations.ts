import type { NamesOf } from "../requests";

export const automationsNames: NamesOf<"automations"> = {
  listRules: true,
  getRule: true,
  createRule: true,
  updateRule: true,
  deleteRule: true,
  testRule: true,
  listRuns: true,
};
