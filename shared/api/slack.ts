import { domain } from "./operation";

export const slackApi = domain("slack", {});
