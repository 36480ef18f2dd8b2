import { domain } from "./operation";

export const discordApi = domain("discord", {});
