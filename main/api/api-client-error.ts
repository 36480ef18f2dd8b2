/** The error that every request to the service throws. */
export class ApiClientError extends Error {
  override readonly name = "ApiClientError";
  /** A private field, so that logging the error doesn't print the token. */
  readonly #sentToken: string | null;

  constructor(
    message: string,
    readonly code: string,
    /** 0 if no answer arrived. */
    readonly statusCode: number,
    readonly details?: Record<string, unknown>,
    sentToken: string | null = null,
  ) {
    super(message);
    this.#sentToken = sentToken;
  }

  /** Whether the failed request used this access token. */
  wasSentWith(accessToken: string | null): boolean {
    return this.#sentToken === accessToken;
  }
}
