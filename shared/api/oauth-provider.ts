import { domain } from "./operation";

export const oauthProviderApi = domain("oauthProvider", {});
