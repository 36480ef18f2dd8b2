import { isLocaleCode } from "@shared/i18n/locales";
import { isStartOnLaunchOption, type StartOnLaunchOption } from "@shared/links/launch-path";
import { useState } from "react";
import { useAccessibilitySettings } from "../../app/accessibility";
import { readStartOnLaunchPreference, writeStartOnLaunchPreference } from "../../app/launch-path";
import { type ThemePreference, useThemePreference } from "../../app/theme";
import { t } from "../../base/i18n";
import { useLanguage } from "../../base/language";
import {
  readPushToTalkKey,
  readVoiceInputMode,
  type VoiceInputMode,
  writePushToTalkKey,
  writeVoiceInputMode,
} from "../../calls/preferences/store";
import { isLifeContext, useLifeContext } from "../../data/life-context";
import { isSameFormValue } from "../../kit/fields/forms";
import { useToast } from "../../kit/toasts/toast-provider";

const SAVED_TOAST_MS = 1500;

/** Settings without a provider. They are read when the panel opens. */
export interface PreferencesLocalDraft {
  launchOption: StartOnLaunchOption;
  voiceInputMode: VoiceInputMode;
  pttKey: string;
}

const readPreferencesLocalDraft = (): PreferencesLocalDraft => ({
  launchOption: readStartOnLaunchPreference(),
  voiceInputMode: readVoiceInputMode(),
  pttKey: readPushToTalkKey(),
});

/** Only stores changed settings, so that changes made elsewhere aren't overwritten. */
function writePreferencesLocalDraft(next: PreferencesLocalDraft, saved: PreferencesLocalDraft): void {
  if (next.launchOption !== saved.launchOption) {
    writeStartOnLaunchPreference(next.launchOption);
  }
  if (next.voiceInputMode !== saved.voiceInputMode) {
    writeVoiceInputMode(next.voiceInputMode);
  }
  if (next.pttKey !== saved.pttKey) {
    writePushToTalkKey(next.pttKey);
  }
}

export function usePreferencesSection() {
  const { toast } = useToast();
  const theme = useThemePreference();
  const language = useLanguage();
  const lifeContext = useLifeContext();
  const accessibility = useAccessibilitySettings();
  const [local, setLocal] = useState(readPreferencesLocalDraft);
  // Uses the global `t`, because the language may have just changed.
  const confirmSaved = () => void toast.success(t("Saved"), { durationMs: SAVED_TOAST_MS });

  function updateLocal(change: Partial<PreferencesLocalDraft>) {
    const next = { ...local, ...change };
    if (!isSameFormValue(next, local)) {
      writePreferencesLocalDraft(next, local);
      setLocal(next);
      confirmSaved();
    }
  }

  return {
    theme: theme.preference,
    language: language.preference,
    showsShortcuts: accessibility.settings.showKeyboardShortcuts,
    defaultContext: lifeContext.defaultContext,
    local,
    confirmSaved,
    updateLocal,
    handleThemeChange(preference: ThemePreference) {
      if (preference !== theme.preference) {
        theme.setPreference(preference);
        confirmSaved();
      }
    },
    async handleLanguageChange(preference: string) {
      await language.setPreference(isLocaleCode(preference) ? preference : "system");
      confirmSaved();
    },
    toggleShortcuts() {
      const { settings, setSettings } = accessibility;
      setSettings({ ...settings, showKeyboardShortcuts: !settings.showKeyboardShortcuts });
      confirmSaved();
    },
    handleDefaultContextChange(context: string) {
      if (isLifeContext(context) && context !== lifeContext.defaultContext) {
        lifeContext.setDefaultContext(context);
        confirmSaved();
      }
    },
    handleLaunchOptionChange(option: string) {
      if (isStartOnLaunchOption(option)) {
        updateLocal({ launchOption: option });
      }
    },
  };
}
