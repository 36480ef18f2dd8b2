import { SUPPORTED_LOCALES } from "@shared/i18n/locales";
import { msg } from "@shared/i18n/msg";
import { LAUNCH_OPTIONS } from "../../app/launch-path";
import { THEME_OPTIONS, type ThemePreference } from "../../app/theme";
import { useLaunchAtLogin } from "../../app/use-launch-at-login";
import { translateLabels, useTranslation } from "../../base/i18n";
import { PttKeyCapture } from "../../calls/preferences/ptt-key-capture";
import { INPUT_MODE_OPTIONS } from "../../calls/preferences/store";
import { useOptionalProductTour } from "../../core/inbox/tour/context";
import { LIFE_CONTEXT_SHORT_LABELS } from "../../data/life-context";
import { Button } from "../../kit/button";
import { SegmentedControl } from "../../kit/fields/segmented-control";
import { SettingsSwitch } from "../../kit/fields/switch";
import { AppSelect } from "../../kit/menus/app-select";
import type { RdIconName } from "../../kit/rd-icon";
import {
  SettingsPanelMeasure,
  SettingsPanelTitle,
  SettingsRow,
  SettingsSetGroup,
  SettingsSetHeading,
} from "../../kit/settings-rows";
import { type PreferencesLocalDraft, usePreferencesSection } from "./use-preferences-section";

const THEME_ICONS: Readonly<Record<ThemePreference, RdIconName>> = { system: "monitor", light: "sun", dark: "moon" };

const WORKSPACE_OPTIONS = Object.entries(LIFE_CONTEXT_SHORT_LABELS).map(([value, label]) => ({ value, label }));

const LANGUAGE_OPTIONS = SUPPORTED_LOCALES.map(({ code, nativeName }) => ({ value: code, label: nativeName }));

const LAUNCH_AT_LOGIN_TITLES: Readonly<Record<string, string>> = {
  darwin: msg("Open at login"),
  linux: msg("Start when I log in"),
};

const launchAtLoginTitle = (platform: string): string =>
  LAUNCH_AT_LOGIN_TITLES[platform] ?? msg("Start when I sign in to Windows");

/** Every setting is saved at once. */
export function PreferencesSection() {
  const { t } = useTranslation();
  const preferences = usePreferencesSection();
  const tour = useOptionalProductTour();
  return (
    <SettingsPanelMeasure>
      <SettingsPanelTitle>{t("Preferences")}</SettingsPanelTitle>

      <SettingsSetHeading>{t("Appearance")}</SettingsSetHeading>
      <SettingsSetGroup>
        <SettingsRow title={t("Theme")} description={t("Match Windows, or pick one.")}>
          <SegmentedControl
            ariaLabel={t("Theme")}
            options={translateLabels(THEME_OPTIONS, t).map((option) => ({
              ...option,
              icon: THEME_ICONS[option.value],
            }))}
            value={preferences.theme}
            onChange={preferences.handleThemeChange}
          />
        </SettingsRow>
        <SettingsRow title={t("Language")} description={t("Choose the language Tarnivex uses.")}>
          <AppSelect
            aria-label={t("Language")}
            options={[{ value: "system", label: t("Follow system") }, ...LANGUAGE_OPTIONS]}
            value={preferences.language}
            onChange={preferences.handleLanguageChange}
          />
        </SettingsRow>
        <SettingsRow
          title={t("Show keyboard shortcut hints")}
          description={t("Show shortcut keys next to menu items and buttons.")}
        >
          <SettingsSwitch
            ariaLabel={t("Show keyboard shortcut hints")}
            checked={preferences.showsShortcuts}
            onToggle={preferences.toggleShortcuts}
          />
        </SettingsRow>
      </SettingsSetGroup>

      <SettingsSetHeading>{t("Workspace")}</SettingsSetHeading>
      <SettingsSetGroup>
        <SettingsRow title={t("Default workspace")} description={t("Where Tarnivex opens when you start it.")}>
          <AppSelect
            aria-label={t("Default workspace")}
            options={WORKSPACE_OPTIONS}
            value={preferences.defaultContext}
            onChange={preferences.handleDefaultContextChange}
          />
        </SettingsRow>
        <SettingsRow title={t("Open on launch")}>
          <AppSelect
            aria-label={t("Open on launch")}
            options={LAUNCH_OPTIONS}
            value={preferences.local.launchOption}
            onChange={preferences.handleLaunchOptionChange}
          />
        </SettingsRow>
        <LaunchAtLoginRow onChanged={preferences.confirmSaved} />
      </SettingsSetGroup>

      <SettingsSetHeading>{t("Voice calls")}</SettingsSetHeading>
      <VoiceCallPreferencesSection {...preferences.local} onChange={preferences.updateLocal} />

      <SettingsSetHeading>{t("Help")}</SettingsSetHeading>
      <SettingsSetGroup>
        <SettingsRow title={t("Product tour")} description={t("Walk through the main areas of Tarnivex again.")}>
          {tour && <Button onClick={tour.restartTour}>{t("Start tour")}</Button>}
        </SettingsRow>
      </SettingsSetGroup>
    </SettingsPanelMeasure>
  );
}

function LaunchAtLoginRow({ onChanged }: { onChanged: () => void }) {
  const { t } = useTranslation();
  const { supported, openAtLogin, busy, toggle } = useLaunchAtLogin({ onChanged });
  const title = t(launchAtLoginTitle(window.app.platform));
  return (
    supported && (
      <SettingsRow title={title}>
        <SettingsSwitch ariaLabel={title} checked={openAtLogin} disabled={busy} onToggle={toggle} />
      </SettingsRow>
    )
  );
}

interface VoiceCallPreferencesSectionProps extends Pick<PreferencesLocalDraft, "voiceInputMode" | "pttKey"> {
  onChange: (change: Partial<PreferencesLocalDraft>) => void;
}

function VoiceCallPreferencesSection({ voiceInputMode, pttKey, onChange }: VoiceCallPreferencesSectionProps) {
  const { t } = useTranslation();
  return (
    <SettingsSetGroup>
      <SettingsRow title={t("Microphone")} description={t("How your mic behaves in voice channels.")}>
        <SegmentedControl
          ariaLabel={t("Microphone input mode")}
          options={translateLabels(INPUT_MODE_OPTIONS, t)}
          value={voiceInputMode}
          onChange={(mode) => onChange({ voiceInputMode: mode })}
        />
      </SettingsRow>
      {voiceInputMode === "ptt" && (
        <SettingsRow title={t("Push-to-talk key")} description={t("Hold it to talk during a call.")}>
          <PttKeyCapture pttKey={pttKey} onChange={(key) => onChange({ pttKey: key })} />
        </SettingsRow>
      )}
    </SettingsSetGroup>
  );
}
