import { msg } from "@shared/i18n/msg";
import { isStartOnLaunchOption } from "@shared/links/launch-path";
import { useId, useState } from "react";
import { LAUNCH_OPTIONS, readStartOnLaunchPreference, writeStartOnLaunchPreference } from "../../app/launch-path";
import { THEME_OPTIONS, useThemePreference } from "../../app/theme";
import { useLaunchAtLogin } from "../../app/use-launch-at-login";
import { useAuth } from "../../auth/auth-context";
import { translateLabels, useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { ModalShell } from "../../kit/dialog/modal-shell";
import { FieldError } from "../../kit/fields/field-error";
import { SegmentedControl } from "../../kit/fields/segmented-control";
import { SettingsSwitch } from "../../kit/fields/switch";
import { AppSelect } from "../../kit/menus/app-select";
import { SettingsRow } from "../../kit/settings-rows";
import { useWrite } from "../../kit/use-write";
import "./wizard-dialog.css";

const MAX_NAME_LENGTH = 64;

interface SetupWizardModalProps {
  open: boolean;
  onExited?: () => void;
  onFinish: (choice: { startTour: boolean }) => void;
}

export function SetupWizardModal({ open, onExited, onFinish }: SetupWizardModalProps) {
  const { t } = useTranslation();
  const [step, setStep] = useState<"settings" | "tour">("settings");
  const name = useSetupWizardDisplayName(open);
  const skip = () => onFinish({ startTour: false });
  const frame = { open, onExited, onClose: skip, modalClassName: "setup-wizard" };

  if (step === "tour") {
    return (
      <ModalShell
        {...frame}
        title={t("Want a quick tour?")}
        footer={
          <>
            <Button onClick={skip}>{t("Maybe later")}</Button>
            <Button variant="primary" autoFocus onClick={() => onFinish({ startTour: true })}>
              {t("Show me around")}
            </Button>
          </>
        }
      >
        <p>{t("See Today, Tasks, Inbox, and Search, and add your first task along the way.")}</p>
        <p className="ui-dialog__message">{t("You can start it again from Settings → Preferences.")}</p>
      </ModalShell>
    );
  }
  return (
    <ModalShell
      {...frame}
      title={t("Set up Tarnivex")}
      onSubmit={async () => (await name.save()) && setStep("tour")}
      footer={
        <>
          <Button aria-label={t("Skip setup")} onClick={skip}>
            {t("Skip")}
          </Button>
          <Button variant="primary" type="submit" loading={name.isSaving} loadingLabel={t("Saving…")}>
            {t("Get started")}
          </Button>
        </>
      }
    >
      <p className="setup-wizard__lead">{t("You can change these later in Settings.")}</p>
      <SetupWizardNameRow {...name} />
      <SetupWizardSettings />
    </ModalShell>
  );
}

function useSetupWizardDisplayName(open: boolean) {
  const { user, updateProfile } = useAuth();
  const current = user?.displayName ?? "";
  const [name, setName] = useState(current);
  const { run, error, dismissError } = useWrite(open);
  const [isSaving, setIsSaving] = useState(false);

  return {
    name,
    error,
    isSaving,
    changeName(typed: string) {
      setName(typed);
      dismissError();
    },
    /** Resolves to whether the wizard may continue. An empty field doesn't change the name. */
    async save(): Promise<boolean> {
      const displayName = name.trim();
      if (!displayName || displayName === current.trim()) {
        return true;
      }
      setIsSaving(true);
      const isSaved = await run(() => updateProfile({ displayName }), {
        typed: displayName,
        failed: msg("Couldn't save your name. Try again, or skip for now."),
      });
      setIsSaving(false);
      return isSaved;
    },
  };
}

function SetupWizardNameRow({ name, error, isSaving, changeName }: ReturnType<typeof useSetupWizardDisplayName>) {
  const { t } = useTranslation();
  const id = useId();
  return (
    <SettingsRow
      title={<label htmlFor={id}>{t("What should we call you?")}</label>}
      description={
        error && (
          <FieldError inline id={`${id}-error`} className="setup-wizard__error">
            {error}
          </FieldError>
        )
      }
    >
      <input
        id={id}
        className="ui-input"
        placeholder={t("Your name")}
        maxLength={MAX_NAME_LENGTH}
        autoComplete="name"
        aria-invalid={error !== null}
        aria-describedby={error ? `${id}-error` : undefined}
        value={name}
        // What is typed now would not be saved.
        readOnly={isSaving}
        onChange={(event) => changeName(event.target.value)}
      />
    </SettingsRow>
  );
}

/** These settings apply at once, even if the wizard isn't completed. */
function SetupWizardSettings() {
  const { t } = useTranslation();
  const { preference, setPreference } = useThemePreference();
  const [launch, setLaunch] = useState(readStartOnLaunchPreference);
  const atLogin = useLaunchAtLogin();

  function chooseLaunch(option: string) {
    if (isStartOnLaunchOption(option)) {
      setLaunch(option);
      writeStartOnLaunchPreference(option);
    }
  }

  return (
    <>
      <SettingsRow title={t("Theme")}>
        <SegmentedControl
          ariaLabel={t("Theme")}
          options={translateLabels(THEME_OPTIONS, t)}
          value={preference}
          onChange={setPreference}
        />
      </SettingsRow>
      <SettingsRow title={t("Open on launch")}>
        <AppSelect aria-label={t("Open on launch")} options={LAUNCH_OPTIONS} value={launch} onChange={chooseLaunch} />
      </SettingsRow>
      {atLogin.supported && (
        <SettingsRow title={t("Start when I sign in")}>
          <SettingsSwitch
            ariaLabel={t("Start when I sign in")}
            checked={atLogin.openAtLogin}
            disabled={atLogin.busy}
            onToggle={atLogin.toggle}
          />
        </SettingsRow>
      )}
    </>
  );
}
