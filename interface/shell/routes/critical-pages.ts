import type { LazyPage } from "../../app/lazy-page";

/** The pages that users open first, fetched as soon as the signed-in window is idle. The likeliest comes first. */
export const CRITICAL_PAGES: readonly LazyPage[] = [];
