import { useTranslation } from "../../app/i18n";
import { EmptyState, PageShell } from "../../kit";
import { useRouteTitle } from "./use-route-title";

/** Stands for every page that isn't built yet, and goes with the last of them. */
export default function PlaceholderPage() {
  const { t } = useTranslation();
  return (
    <PageShell tier="workspace" fullBleed>
      <EmptyState icon="clock" title={useRouteTitle()} hint={t("This page isn't available yet.")} />
    </PageShell>
  );
}
