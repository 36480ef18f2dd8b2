import { authRoutes } from "./domains/auth";
import { taskRoutes } from "./domains/tasks";
import type { Route } from "./routes";

/** All that the API answers. A domain is a file in `domains/` and, for what it shows at first, one in `seeds/`. */
export const DOMAINS: readonly Route[] = [...authRoutes, ...taskRoutes];
