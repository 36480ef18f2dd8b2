import { domain } from "./operation";

export const searchApi = domain("search", {});
