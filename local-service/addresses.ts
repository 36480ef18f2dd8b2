/** The path of all API requests starts with this. */
export const API_PATH = "/api/v1";

/** The path at which clients connect to the rooms of calls. */
export const MEDIA_PATH = "/media";

/** Stands for the service's address in stored records, because the port can change. Answers contain the real one. */
export const OWN_ORIGIN = "http://this.service.invalid";
