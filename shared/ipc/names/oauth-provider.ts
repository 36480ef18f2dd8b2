import type { NamesOf } from "../requests";

export const oauthProviderNames: NamesOf<"oauthProvider"> = {};
