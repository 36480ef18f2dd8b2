import type { UpdatePreferences } from "@shared/updates";
import { useEffect, useState } from "react";
import { type AboutUpdateRowView, resolveAboutUpdateRow } from "../../app/updates/about-update-row";
import { useUpdateStatus } from "../../app/updates/use-update-status";
import { useTranslation } from "../../base/i18n";
import {
  Button,
  ProgressBar,
  SettingsRow,
  SettingsSetRow,
  SettingsSetRowEnd,
  SettingsSetRowText,
  SettingsSwitch,
} from "../../kit";
import { formatRelativeTime } from "../../kit/dates/format";

export function AboutUpdateRows() {
  const { t } = useTranslation();
  const version = useVersionLabel();
  const { prefs, setAutoDownload } = useUpdatePreferences();
  const { status, check, download, install } = useUpdateStatus();
  const view = resolveAboutUpdateRow(status, prefs, formatRelativeTime);
  const downloadFailed = status.state === "error" && status.source === "download";
  return (
    <>
      <SettingsSetRow>
        <SettingsSetRowText
          title={version ? t("Version {{versionLabel}}", { versionLabel: version }) : t("Version")}
          description={<span className={`about-status--${view.tone}`}>{view.description}</span>}
        >
          {view.progress && (
            <ProgressBar
              label={t("Update download progress")}
              percent={view.progress.indeterminate ? null : view.progress.percent}
            />
          )}
        </SettingsSetRowText>
        <SettingsSetRowEnd>
          <UpdateActionButton
            action={view.action}
            handlers={{ check: downloadFailed ? download : check, download, install }}
          />
        </SettingsSetRowEnd>
      </SettingsSetRow>
      {prefs?.supported && (
        <SettingsRow
          title={t("Download updates automatically")}
          description={t("New versions download in the background and install when you quit.")}
        >
          <SettingsSwitch
            ariaLabel={t("Download updates automatically")}
            checked={prefs.autoDownload}
            onToggle={() => void setAutoDownload(!prefs.autoDownload)}
          />
        </SettingsRow>
      )}
    </>
  );
}

interface UpdateActionButtonProps {
  action: AboutUpdateRowView["action"];
  handlers: Record<"check" | "download" | "install", () => void>;
}

function UpdateActionButton({ action, handlers }: UpdateActionButtonProps) {
  const { t } = useTranslation();
  switch (action) {
    case "check":
      return <Button onClick={handlers.check}>{t("Check for updates")}</Button>;
    case "checking":
      return <Button disabled>{t("Checking…")}</Button>;
    case "download":
      return (
        <Button variant="primary" onClick={handlers.download}>
          {t("Download")}
        </Button>
      );
    case "restart":
      return (
        <Button variant="primary" onClick={handlers.install}>
          {t("Restart now")}
        </Button>
      );
    case "retry":
      return <Button onClick={handlers.check}>{t("Try again")}</Button>;
    case "none":
      return null;
  }
}

function useVersionLabel(): string | null {
  const [label, setLabel] = useState<string | null>(null);
  useEffect(() => {
    window.app.getVersionLabel?.().then(setLabel, () => {});
  }, []);
  return label;
}

function useUpdatePreferences() {
  const [prefs, setPrefs] = useState<UpdatePreferences | null>(null);
  useEffect(() => {
    // If this fails, the row isn't shown.
    window.updater?.getPreferences().then(setPrefs, () => {});
  }, []);

  async function setAutoDownload(autoDownload: boolean) {
    const show = (shown: boolean) => setPrefs((held) => held && { ...held, autoDownload: shown });
    show(autoDownload);
    try {
      setPrefs(await window.updater.setAutoDownload(autoDownload));
    } catch {
      show(!autoDownload);
    }
  }
  return { prefs, setAutoDownload };
}
