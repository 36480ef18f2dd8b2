import type { AutomationAction, AutomationActionKind } from "@shared/company/automations/actions";
import type { AutomationTrigger, AutomationTriggerKind } from "@shared/company/automations/triggers";

export type TriggerConfigs = { [Trigger in AutomationTrigger as Trigger["kind"]]: Trigger["config"] };
export type ActionConfigs = { [Action in AutomationAction as Action["kind"]]: Action["config"] };

// In this form the compiler knows that a table's row for `kind` takes that kind's `config`.
export type TriggerOf<Kind extends AutomationTriggerKind> = {
  [One in Kind]: { kind: One; config: TriggerConfigs[One] };
}[Kind];
export type ActionOf<Kind extends AutomationActionKind> = {
  [One in Kind]: { kind: One; config: ActionConfigs[One] };
}[Kind];
