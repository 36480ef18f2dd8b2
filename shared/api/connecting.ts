import type { z } from "zod";
import { op } from "./operation";

/** The requests before and after the provider's page is open in the browser. Only the main process sends them. */
export const connecting = <
  const Path extends `/${string}`,
  Start extends z.ZodType,
  Started extends z.ZodType,
  End extends z.ZodType,
  Connection extends z.ZodType,
>(
  path: Path,
  records: { connectRequest: Start; connectResponse: Started; completeRequest: End; connection: Connection },
) => ({
  connect: op(`POST ${path}/connect`, {
    body: records.connectRequest,
    answer: records.connectResponse,
    checked: true,
  }),
  complete: op(`POST ${path}/complete`, {
    body: records.completeRequest,
    answer: records.connection,
    checked: true,
  }),
});
