import { ApiClientError } from "../../api/api-client-error";
import { responseError } from "../../api/request";

/** Replaces an error of `fetch`, whose text says nothing to a user. A file that couldn't be read is its cause. */
export function rethrowBrokenTransfer(failure: unknown): never {
  const cause = failure instanceof Error ? failure.cause : null;
  throw cause instanceof ApiClientError ? cause : new ApiClientError("Network request failed", "NETWORK_ERROR", 0);
}

/** Replaces a system error, which names the file's whole path. */
export function rethrowUnreadableFile(): never {
  throw new ApiClientError("The file can't be read", "REQUEST_FAILED", 0);
}

/** Reads the error from a refused transfer's response. */
export async function readFailure(response: Response, sentToken: string | null): Promise<ApiClientError> {
  const body: unknown = await response.json().catch(() => undefined);
  return responseError(response.status, body, sentToken);
}
