import { domain } from "./operation";

export const cloudConnectionsApi = domain("cloudConnections", {});
