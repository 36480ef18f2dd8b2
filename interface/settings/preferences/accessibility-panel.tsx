import { type AccessibilitySettings, normalizeAccessibilitySettings } from "@shared/account/accessibility";
import { msg } from "@shared/i18n/msg";
import { resolveDesktopDensity, resolveDesktopTextZoom, useAccessibilitySettings } from "../../app/accessibility";
import { translateLabels, useTranslation } from "../../base/i18n";
import { SegmentedControl } from "../../kit/fields/segmented-control";
import { SettingsSwitch } from "../../kit/fields/switch";
import { useForm } from "../../kit/fields/use-form";
import { AppSelect } from "../../kit/menus/app-select";
import { RdRow } from "../../kit/rows/rd-row";
import {
  SettingsPanelMeasure,
  SettingsPanelTitle,
  SettingsRow,
  SettingsSetGroup,
  SettingsSetHeading,
} from "../../kit/settings-rows";
import { SettingsUnsavedChangesBar } from "../../kit/settings-unsaved-changes-bar";
import { useToast } from "../../kit/toasts/toast-provider";
import "../../kit/rows/row-check.css";
import "./accessibility-panel.css";

const FORM_ID = "settings-accessibility-form";

const FONT_SCALE_SEG = [
  { value: "standard", label: msg("Small") },
  { value: "system", label: msg("Default") },
  { value: "large", label: msg("Large") },
] as const;

const DENSITY_OPTIONS = [
  { value: "compact", label: msg("Compact") },
  { value: "comfortable", label: msg("Comfortable") },
] as const;

const MOTION_OPTIONS = [
  { value: "system", label: msg("Match Windows") },
  { value: "reduce", label: msg("Reduce motion") },
  { value: "full", label: msg("Allow motion") },
] as const;

/** Until the settings are saved, they only affect the preview. */
export function AccessibilitySection() {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { settings, setSettings } = useAccessibilitySettings();
  const form = useForm({
    initial: settings,
    async submit(draft) {
      setSettings(draft);
      toast.success(t("Accessibility settings saved"));
    },
  });
  const { fontScale, largerTouchTargets, contrast, motion } = form.values;
  return (
    <SettingsPanelMeasure>
      <SettingsPanelTitle>{t("Accessibility")}</SettingsPanelTitle>
      <form id={FORM_ID} onSubmit={form.dialog.onSubmit}>
        <SettingsSetHeading>{t("Preview")}</SettingsSetHeading>
        <AccessibilityPreview fontScale={fontScale} comfortable={largerTouchTargets} />

        <SettingsSetHeading>{t("Display", { context: "screen" })}</SettingsSetHeading>
        <SettingsSetGroup>
          <SettingsRow title={t("Text size")}>
            <SegmentedControl<AccessibilitySettings["fontScale"]>
              ariaLabel={t("Text size")}
              options={translateLabels(FONT_SCALE_SEG, t)}
              value={fontScale}
              onChange={(choice) => form.set({ fontScale: choice })}
            />
          </SettingsRow>
          <SettingsRow title={t("Density")} description={t("Row height in lists.")}>
            <SegmentedControl
              ariaLabel={t("Density")}
              options={translateLabels(DENSITY_OPTIONS, t)}
              value={resolveDesktopDensity(largerTouchTargets)}
              onChange={(density) => form.set({ largerTouchTargets: density === "comfortable" })}
            />
          </SettingsRow>
          <SettingsRow title={t("Increase contrast")} description={t("Darker lines and secondary text.")}>
            <SettingsSwitch
              ariaLabel={t("Increase contrast")}
              checked={contrast === "increased"}
              onToggle={() => form.set({ contrast: contrast === "increased" ? "system" : "increased" })}
            />
          </SettingsRow>
        </SettingsSetGroup>

        <SettingsSetHeading>{t("Motion")}</SettingsSetHeading>
        <SettingsSetGroup>
          <SettingsRow title={t("Reduce motion")}>
            <AppSelect
              aria-label={t("Reduce motion")}
              options={translateLabels(MOTION_OPTIONS, t)}
              value={motion}
              onChange={(choice) => form.set({ motion: normalizeAccessibilitySettings({ motion: choice }).motion })}
            />
          </SettingsRow>
        </SettingsSetGroup>
      </form>
      <SettingsUnsavedChangesBar
        visible={form.isDirty}
        message={t("You have unsaved changes")}
        discardLabel={t("Discard")}
        saveLabel={t("Save accessibility settings")}
        loadingLabel={t("Saving accessibility settings…")}
        formId={FORM_ID}
        isSaving={form.isSaving}
        onDiscard={() => form.reset()}
      />
    </SettingsPanelMeasure>
  );
}

interface AccessibilityPreviewProps {
  fontScale: AccessibilitySettings["fontScale"];
  comfortable: boolean;
}

/** Shows a task as in a list. The size is relative to the window's current text size. */
function AccessibilityPreview({ fontScale, comfortable }: AccessibilityPreviewProps) {
  const { t } = useTranslation();
  return (
    <div
      className="accessibility-preview"
      data-density={resolveDesktopDensity(comfortable)}
      style={{ zoom: resolveDesktopTextZoom(fontScale) }}
      aria-hidden="true"
    >
      <RdRow
        leading={<span className="rd-check rd-check--p2 tm-row__check" />}
        title={t("Draft onboarding copy for launch")}
        meta={<span className="accessibility-preview__today">{t("Today")}</span>}
      />
    </div>
  );
}
