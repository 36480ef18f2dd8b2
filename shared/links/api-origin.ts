/** The service's address without its API version path. A path before that one stays. */
export const normalizeApiOrigin = (apiBaseUrl: string): string =>
  apiBaseUrl.replace(/\/api\/v1\/?$/, "").replace(/\/$/, "");
