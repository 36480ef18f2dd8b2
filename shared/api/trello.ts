import { domain } from "./operation";

export const trelloApi = domain("trello", {});
