import { z } from "zod";
import { clientUpdatePolicySchema, desktopReleasePlatformSchema } from "../update-policy";
import { domain, op } from "./operation";

/** Asked by the updater alone, whoever is signed in. */
export const clientUpdatePolicyApi = domain("clientUpdatePolicy", {
  get: op("GET /client-update-policy", {
    query: z.object({ platform: desktopReleasePlatformSchema }),
    answer: clientUpdatePolicySchema,
    headers: { Accept: "application/json" },
    anonymous: true,
  }),
});
