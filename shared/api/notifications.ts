import { domain } from "./operation";

export const notificationsApi = domain("notifications", {});
