import type { ApiClientError } from "../../api/api-client-error";
import { responseError } from "../../api/request";

/** Reads the error from a refused transfer's response. */
export async function readFailure(response: Response, sentToken: string | null): Promise<ApiClientError> {
  const body: unknown = await response.json().catch(() => undefined);
  return responseError(response.status, body, sentToken);
}
