import { useTranslation } from "../../../base/i18n";
import { ProgressBar } from "../../../kit/states/progress-bar";
import type { CloudLinkProgress } from "../link-progress";
import { resolveCloudPickerLinkDetail, resolveCloudPickerLinkHeadline } from "./wording";

export function CloudPickerLinkProgressBar({ progress }: { progress: CloudLinkProgress }) {
  const { t } = useTranslation();
  const { fileName, fileCount, filePercent, percent: overallPercent } = progress;
  const headline = resolveCloudPickerLinkHeadline(progress);
  const detail = resolveCloudPickerLinkDetail(progress);
  return (
    <div
      className="cloud-picker__progress"
      role="status"
      aria-live="off"
      aria-label={`${headline} · ${fileName}, ${detail}`}
    >
      <p>
        <b aria-live="polite">{headline}</b>
        <span className="clip" title={fileName}>
          {fileName}
        </span>
        {detail}
      </p>
      <ProgressBar label={t("Current file {{filePercent}}%", { filePercent })} percent={filePercent} />
      {fileCount > 1 && (
        <ProgressBar label={t("Overall batch {{overallPercent}}%", { overallPercent })} percent={overallPercent} />
      )}
    </div>
  );
}
