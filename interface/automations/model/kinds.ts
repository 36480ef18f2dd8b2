import type { AutomationAction, AutomationActionKind } from "@shared/company/automations/actions";
import type { AutomationTrigger, AutomationTriggerKind } from "@shared/company/automations/triggers";

export type TriggerConfigs = { [Trigger in AutomationTrigger as Trigger["kind"]]: Trigger["config"] };
export type ActionConfigs = { [Action in AutomationAction as Action["kind"]]: Action["config"] };

// Written as a mapped type, so that the compiler knows which `config` belongs to a `kind`.
export type TriggerOf<Kind extends AutomationTriggerKind> = {
  [One in Kind]: { kind: One; config: TriggerConfigs[One] };
}[Kind];
export type ActionOf<Kind extends AutomationActionKind> = {
  [One in Kind]: { kind: One; config: ActionConfigs[One] };
}[Kind];
