import { planningPrefsApi } from "@shared/api/planning-prefs";
import { id } from "@shared/common/fields";
import { DEFAULT_PLANNING_PREFS, planningPrefsSchema } from "@shared/productivity/planning-prefs";
import { Records } from "../records";
import { type Caller, serve } from "../routes";

export const planningPrefs = new Records("planning-prefs", planningPrefsSchema.extend({ id }), {
  missing: "NOT_FOUND",
  event: "planning_prefs.changed",
});

const rowOf = ({ service, user }: Caller) => planningPrefs.all(service).find(({ owner }) => owner === user.id);

export const planningPrefRoutes = serve(planningPrefsApi, {
  get: (call) => rowOf(call)?.record ?? DEFAULT_PLANNING_PREFS,

  patch(call) {
    const { service, user, body } = call;
    const row = rowOf(call);
    const before = row?.record ?? DEFAULT_PLANNING_PREFS;
    const months = Object.entries(body.monthlyPlans ?? {}).map(([month, plan]) => [
      month,
      { ...before.monthlyPlans[month], ...plan },
    ]);
    const next = {
      ...before,
      ...body,
      reflections: { ...before.reflections, ...body.reflections },
      monthlyPlans: { ...before.monthlyPlans, ...Object.fromEntries(months) },
    };
    return row
      ? planningPrefs.change(service, row, next)
      : planningPrefs.insert(service, { owner: user.id, team: null }, next);
  },
});
