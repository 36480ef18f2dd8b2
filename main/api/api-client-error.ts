/** The one error of everything that talks to the service. */
export class ApiClientError extends Error {
  override readonly name = "ApiClientError";
  /** Private to the language, so that no log that prints the error shows it. */
  readonly #sentToken: string | null;

  constructor(
    message: string,
    readonly code: string,
    /** 0 when no answer arrived. */
    readonly statusCode: number,
    readonly details?: Record<string, unknown>,
    sentToken: string | null = null,
  ) {
    super(message);
    this.#sentToken = sentToken;
  }

  /** Whether the request that failed was made in the name of this access token. */
  wasSentWith(accessToken: string | null): boolean {
    return this.#sentToken === accessToken;
  }
}
