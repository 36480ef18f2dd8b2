import { useTranslation } from "../../base/i18n";
import { LOADING_SHOW_DELAY_MS, useSmoothLoading } from "../../base/use-smooth-loading";
import { SkeletonText } from "../../kit/states/skeleton";
import type { SummaryState } from "../summaries";

/** The text below an integration's name in the overview. Its height doesn't change when it loads. */
export function SummaryText({ name, summary, loading }: SummaryState & { name: string }) {
  const { t } = useTranslation();
  const isSlow = useSmoothLoading(loading, { showDelay: LOADING_SHOW_DELAY_MS });
  return (
    <span className="service-summary clip">
      {!loading && summary.text}
      {loading && isSlow && (
        <>
          <SkeletonText width={160} />
          <span className="sr" role="status">
            {t("Loading {{name}} status", { name })}
          </span>
        </>
      )}
    </span>
  );
}
