import { t } from "./i18n";

/** "3 tasks", in the order of the active language. The noun is already translated. */
export const countNouns = (count: number, noun: string): string => t("{{count}} {{noun}}", { count, noun });
