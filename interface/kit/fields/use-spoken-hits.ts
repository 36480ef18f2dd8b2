import { useTranslation } from "../../base/i18n";
import { useAnnouncement } from "../announcer";

/** Says how many items a search has found, once the user pauses. If there are none, the list says so itself. */
export function useSpokenHits(query: string, count: number): void {
  const { t } = useTranslation();
  const label = count === 1 ? t("1 result") : t("{{count}} results", { count });
  useAnnouncement(query.trim() && count > 0 ? label : null);
}
