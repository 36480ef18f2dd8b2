import { domain } from "./operation";

export const templatesApi = domain("templates", {});
