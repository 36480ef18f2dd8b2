import { planningPrefsSchema, updatePlanningPrefsRequestSchema } from "../productivity/planning-prefs";
import { domain, op } from "./operation";

const prefs = { answer: planningPrefsSchema };

export const planningPrefsApi = domain("planningPrefs", {
  get: op("GET /users/me/planning-prefs", prefs),
  patch: op("PATCH /users/me/planning-prefs", { body: updatePlanningPrefsRequestSchema, checked: true, ...prefs }),
});
