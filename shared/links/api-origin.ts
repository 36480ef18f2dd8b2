/** Removes the API version from the end of the service's address. */
export const normalizeApiOrigin = (apiBaseUrl: string): string =>
  apiBaseUrl.replace(/\/api\/v1\/?$/, "").replace(/\/$/, "");
