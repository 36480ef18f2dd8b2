import { domain } from "./operation";

export const trustSafetyApi = domain("trustSafety", {});
