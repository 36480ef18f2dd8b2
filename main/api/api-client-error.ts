/** The one error of everything that talks to the service. */
export class ApiClientError extends Error {
  override readonly name = "ApiClientError";

  constructor(
    message: string,
    readonly code: string,
    /** 0 when no answer arrived. */
    readonly statusCode: number,
    readonly details?: Record<string, unknown>,
  ) {
    super(message);
  }
}
