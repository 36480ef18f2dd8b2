import { z } from "zod";
import { clientUpdatePolicySchema, desktopReleasePlatformSchema } from "../update-policy";
import { domain, op } from "./operation";

/** Only the updater sends this request. It needs no session. */
export const clientUpdatePolicyApi = domain("clientUpdatePolicy", {
  get: op("GET /client-update-policy", {
    query: z.object({ platform: desktopReleasePlatformSchema }),
    answer: clientUpdatePolicySchema,
    headers: { Accept: "application/json" },
    anonymous: true,
  }),
});
