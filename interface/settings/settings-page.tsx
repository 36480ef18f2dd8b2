import { msg } from "@shared/i18n/msg";
import { SETTINGS_PATH } from "@shared/links/routes";
import { useEffect } from "react";
import { useSearchParams } from "react-router";
import { ErrorBoundary } from "../app/error-boundary";
import { useAuthMethods } from "../auth/use-auth-methods";
import { useAddressWriter, withParams } from "../base/address-writer";
import { useTranslation } from "../base/i18n";
import { preloadModule } from "../base/lazy-module";
import { Panel } from "../base/lazy-panel";
import { LEGACY_PANEL_ALIASES, resolveSettingsPanel } from "../core/settings/nav";
import { Button } from "../kit/button";
import { PageHeader } from "../kit/page/page-header";
import { PageShell } from "../kit/page/page-shell";
import { RdIcon } from "../kit/rd-icon";
import { SETTINGS_PANEL_TABLE } from "./panels";
import { SettingsPanelSkeleton } from "./skeleton";

export function SettingsPage() {
  const { t } = useTranslation();
  const [params] = useSearchParams();
  const writeAddress = useAddressWriter();
  const { id, label } = resolveSettingsPanel(params.get("panel"));

  // Load both now, so that panels open without waiting.
  useAuthMethods();
  useEffect(() => Object.values(SETTINGS_PANEL_TABLE).forEach(preloadModule), []);

  const aliasTarget = LEGACY_PANEL_ALIASES.get(params.get("panel") ?? "");
  useEffect(() => {
    if (aliasTarget) {
      writeAddress(() => new URLSearchParams({ panel: aliasTarget }));
    }
  }, [aliasTarget, writeAddress]);

  const newRequest = id === "support" && !params.get("ticket") && (
    <Button
      variant="primary"
      onClick={() => writeAddress(({ params }) => withParams(params, { panel: "support", create: "1", ticket: null }))}
    >
      <RdIcon name="plus" size="sm" />
      {t("New request", { context: "support" })}
    </Button>
  );
  const crumbs = [{ to: SETTINGS_PATH, label: t("Settings") }];
  return (
    <PageShell key={id} tier="focused" header={<PageHeader title={t(label)} crumbs={crumbs} actions={newRequest} />}>
      <ErrorBoundary fallbackTitle={msg("This page failed to load")}>
        <Panel panel={SETTINGS_PANEL_TABLE[id]} fallback={<SettingsPanelSkeleton />} />
      </ErrorBoundary>
    </PageShell>
  );
}
