import { domain } from "./operation";

export const routinesApi = domain("routines", {});
