import { domain } from "./operation";

export const figmaApi = domain("figma", {});
