import { useTranslation } from "../../../base/i18n";
import { getCloudProvider } from "../../../integrations/cloud/providers";
import { Button } from "../../../kit/button";
import { getFormattingLocale } from "../../../kit/dates/format";
import { EmptyState, IllustratedEmpty } from "../../../kit/states/empty-state";
import { useTeamFiles } from "../data/provider";
import { LinkFromMenu } from "./link-from-menu";
import { UploadButton } from "./upload-button";
import type { CloudLinks } from "./use-cloud";

export function TeamFilesEmpty({ cloud, onUpload }: { cloud: CloudLinks; onUpload: () => void }) {
  const { t } = useTranslation();
  const { isGuest, isFiltered, setFilter } = useTeamFiles();
  if (isFiltered) {
    return (
      <EmptyState
        compact
        title={t("No files match these filters")}
        hint={t("Try a different search or source filter.")}
        action={<Button onClick={() => setFilter({ source: "all", search: "" })}>{t("Clear filters")}</Button>}
      />
    );
  }
  if (isGuest) {
    return (
      <IllustratedEmpty
        compact
        icon="file"
        title={t("No files shared with you yet")}
        hint={t("Files from tasks and messages you can access will appear here.")}
      />
    );
  }
  const labels = cloud.providers.map(({ id }) => getCloudProvider(id).label);
  return (
    <IllustratedEmpty
      compact
      icon="file"
      title={t("No team files yet")}
      hint={
        cloud.providers.some(({ isConnected }) => isConnected)
          ? t("Upload a file or pick one from your connected cloud storage.")
          : t("Upload a file or connect {{labels}} to link documents.", { labels: listAlternatives(labels) })
      }
      action={<UploadButton onClick={onUpload}>{t("Upload file")}</UploadButton>}
      secondaryAction={<LinkFromMenu cloud={cloud} variant="ghost" />}
    />
  );
}

const listAlternatives = (labels: readonly string[]): string =>
  new Intl.ListFormat(getFormattingLocale(), { type: "disjunction" }).format(labels);
