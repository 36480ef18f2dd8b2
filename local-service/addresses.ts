/** Below it lies all that clients ask. */
export const API_PATH = "/api/v1";

/** Stands for this service's own address, which may be another one at the next start. Answers name the real one. */
export const OWN_ORIGIN = "http://this.service.invalid";
