import { type ExportPersonalDataFormat, exportPersonalDataFormatSchema } from "@shared/account/data-export";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { english, msg } from "@shared/i18n/msg";
import { useState } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { FormAlert } from "../../kit/fields/form-alert";
import { AppSelect } from "../../kit/menus/app-select";
import {
  SettingsPanelMeasure,
  SettingsPanelTitle,
  SettingsRow,
  SettingsSetGroup,
  SettingsSetHeading,
} from "../../kit/settings-rows";
import { useToast } from "../../kit/toasts/toast-provider";
import { useWrite } from "../../kit/use-write";
import { AccountDeletionDialogs } from "./deletion-dialogs";
import { useAccountDeletionDialog } from "./use-account-deletion";

const ACCOUNT_DELETE_ROW_DESCRIPTION = "Permanently deletes your account and personal data. This cannot be undone.";

const EXPORT_FORMAT_OPTIONS: Readonly<Record<ExportPersonalDataFormat, { label: string; description: string }>> = {
  zip: {
    label: msg("Full archive (ZIP)"),
    description: msg("Everything as JSON: profile, tasks, habits, goals, routines, and teams."),
  },
  csv: {
    label: msg("Spreadsheets (CSV ZIP)"),
    description: msg("CSV files for tasks, habits, goals, routines, recurring tasks, and teams."),
  },
  pdf: {
    label: msg("Summary (PDF)"),
    description: msg("A readable snapshot of your tasks, habits, goals, and recurring tasks."),
  },
};

export function PrivacyDataSection() {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { run, error } = useWrite();
  const deletion = useAccountDeletionDialog();
  const [format, setFormat] = useState<ExportPersonalDataFormat>("zip");
  const [isExporting, setExporting] = useState(false);
  const [savedTo, setSavedTo] = useState<string | null>(null);

  async function exportData() {
    setExporting(true);
    setSavedTo(null);
    await run(() => window.auth.exportPersonalData({ format }), {
      failed: getUserErrorMessage("EXPORT_FAILED"),
      onDone(result) {
        if (result.saved) {
          toast.success(t("Export saved"));
          setSavedTo(result.filePath);
        }
      },
    });
    setExporting(false);
  }

  return (
    <SettingsPanelMeasure>
      <SettingsPanelTitle>{t("Privacy & data")}</SettingsPanelTitle>
      <FormAlert variant="error" message={error} />
      <FormAlert variant="success" message={savedTo && english(`Export saved to ${savedTo}`)} />
      <SettingsSetHeading>{t("Your data")}</SettingsSetHeading>
      <SettingsSetGroup>
        <SettingsRow title={t("Export my data")} description={t(EXPORT_FORMAT_OPTIONS[format].description)}>
          <AppSelect
            aria-label={t("Export format")}
            options={Object.entries(EXPORT_FORMAT_OPTIONS).map(([value, { label }]) => ({ value, label: t(label) }))}
            value={format}
            onChange={(value) => setFormat(exportPersonalDataFormatSchema.parse(value))}
          />
          <Button loading={isExporting} loadingLabel={t("Preparing export…")} onClick={() => void exportData()}>
            {t("Export")}
          </Button>
        </SettingsRow>
        <SettingsRow title={t("Delete account")} description={ACCOUNT_DELETE_ROW_DESCRIPTION}>
          <Button variant="dangerOutline" onClick={deletion.openDeleteFlow}>
            {t("Delete account…")}
          </Button>
        </SettingsRow>
      </SettingsSetGroup>
      <AccountDeletionDialogs deletion={deletion} />
    </SettingsPanelMeasure>
  );
}
