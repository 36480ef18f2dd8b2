import type { NamesOf } from "../requests";

export const githubIntegrationNames: NamesOf<"githubIntegration"> = {};
