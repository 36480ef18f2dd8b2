/*
 * Builds an enabled automation rule for tests that unassigns a task on completion, with the id as
 * its name and `more` replacing any default.
 */
import type { AutomationRule } from "@shared/company/automations/rules";
import { maja } from "./bridge";

export const aRule = (id: string, more: Partial<AutomationRule> = {}): AutomationRule => ({
  id,
  rootTeamId: "root",
  name: id,
  enabled: true,
  trigger: { kind: "task.completed", config: {} },
  conditions: null,
  actions: [{ kind: "task.unassign", config: {} }],
  scopeKind: null,
  scopeId: null,
  createdByUserId: maja.id,
  createdAt: maja.createdAt,
  updatedAt: maja.createdAt,
  ...more,
});
