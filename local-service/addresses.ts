/** Below it lies all that clients ask. */
export const API_PATH = "/api/v1";

/** Where the rooms of calls are entered. */
export const MEDIA_PATH = "/media";

/** Stands for this service's own address, which may be another one at the next start. Answers name the real one. */
export const OWN_ORIGIN = "http://this.service.invalid";
