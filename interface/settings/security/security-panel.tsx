import type { MfaState } from "@shared/account/mfa";
import { formatLinkedProviders } from "@shared/errors/sign-in-wording";
import { english } from "@shared/i18n/msg";
import { useState } from "react";
import { useAuthMethods } from "../../auth/use-auth-methods";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { FormAlert } from "../../kit/fields/form-alert";
import { RdIcon } from "../../kit/rd-icon";
import {
  SettingsPanelMeasure,
  SettingsPanelTitle,
  SettingsRow,
  SettingsSetGroup,
  SettingsSetHeading,
} from "../../kit/settings-rows";
import { SettingsSkeletonGroups } from "../../kit/settings-skeletons";
import { ErrorState } from "../../kit/states/error-state";
import { SkeletonRegion } from "../../kit/states/skeleton";
import { ChangePasswordDialog } from "./change-password-dialog";
import { PasskeyNameDialog } from "./passkey-name-dialog";
import { RecoveryCodesDialog } from "./recovery-codes-dialog";
import { MfaReauthDialog } from "./step-up-dialog";
import { TotpSetupDialog } from "./totp-setup-dialog";
import { type MfaSettings, useMfaSettings } from "./use-mfa-settings";

const SIGN_IN_SKELETON_ROWS = [
  { titleWidth: "18%", metaWidth: "38%", actionWidth: 132 },
  { titleWidth: "16%", metaWidth: "52%", actionWidth: 112 },
  { titleWidth: "30%", metaWidth: "46%", actionWidth: 84 },
];

export function SecuritySection() {
  const { t } = useTranslation();
  const methods = useAuthMethods();
  const { loaded, error, isUnavailable, reload } = methods;
  return (
    <SettingsPanelMeasure>
      <SettingsPanelTitle>{t("Security")}</SettingsPanelTitle>
      {!loaded && (
        <SkeletonRegion label={t("Loading security settings")}>
          <SettingsSkeletonGroups groups={[{ heading: t("Sign-in"), rows: SIGN_IN_SKELETON_ROWS }]} />
        </SkeletonRegion>
      )}
      {loaded && (isUnavailable && error ? <ErrorState message={error} onRetry={reload} /> : <SignIn {...methods} />)}
    </SettingsPanelMeasure>
  );
}

function SignIn(methods: ReturnType<typeof useAuthMethods>) {
  const { hasPassword, linkedProviders, mfa, webauthnAvailable, error, reload } = methods;
  const { t } = useTranslation();
  const settings = useMfaSettings(reload);
  const { isBusy, stepUp, recoveryCodes } = settings;
  const [openDialog, setOpenDialog] = useState<"password" | "passkey" | null>(null);
  const closeDialog = () => setOpenDialog(null);
  const stepUpSubject = stepUp.subject;
  return (
    <>
      <FormAlert
        variant="error"
        message={error}
        action={
          <Button size="sm" onClick={() => void reload()}>
            {t("Try again")}
          </Button>
        }
      />
      <SettingsSetHeading>{t("Sign-in")}</SettingsSetHeading>
      <SettingsSetGroup>
        {hasPassword ? (
          <SettingsRow title={t("Password")} description={t("Change your account password.")}>
            <Button onClick={() => setOpenDialog("password")}>{t("Change password")}</Button>
          </SettingsRow>
        ) : (
          <SettingsRow
            title={t("Password")}
            description={english(`You sign in with ${formatLinkedProviders(linkedProviders)}.`)}
          />
        )}
        {webauthnAvailable && (
          <SettingsRow title={t("Passkeys")} description={t("Sign in with Windows Hello or your phone.")}>
            <Button disabled={isBusy} onClick={() => setOpenDialog("passkey")}>
              {t("Add passkey")}
            </Button>
          </SettingsRow>
        )}
        {mfa.passkeys.map(({ id, name }) => (
          <SettingsRow key={id} leading={<RdIcon name="key" />} title={name} description={t("Passkey")}>
            <Button
              variant="ghost"
              disabled={isBusy}
              onClick={() => stepUp.show({ use: "removePasskey", passkeyId: id })}
            >
              {t("Remove")}
            </Button>
          </SettingsRow>
        ))}
        <TwoStepRow mfa={mfa} settings={settings} />
        {mfa.enabled && <RecoveryCodesRow mfa={mfa} settings={settings} />}
      </SettingsSetGroup>

      <ChangePasswordDialog open={openDialog === "password"} onClose={closeDialog} />
      <PasskeyNameDialog open={openDialog === "passkey"} onClose={closeDialog} onSubmit={settings.registerPasskey} />
      <TotpSetupDialog settings={settings} />
      {stepUpSubject && (
        <MfaReauthDialog
          {...stepUp.dialog}
          use={stepUpSubject.use}
          account={{ hasPassword, totpEnabled: mfa.totpEnabled }}
          isBusy={isBusy}
          onSubmit={(proof) => void settings.submitStepUp(stepUpSubject, proof)}
        />
      )}
      {recoveryCodes.subject && <RecoveryCodesDialog {...recoveryCodes.dialog} {...recoveryCodes.subject} />}
    </>
  );
}

interface FactorRowProps {
  mfa: MfaState;
  settings: MfaSettings;
}

function TwoStepRow({ mfa: { totpEnabled }, settings: { isBusy, stepUp, openTotpSetup } }: FactorRowProps) {
  const { t } = useTranslation();
  return totpEnabled ? (
    <SettingsRow
      title={t("Two-step verification")}
      description={t("On. Sign-in asks for a code from your authenticator app.")}
    >
      <Button variant="ghost" disabled={isBusy} onClick={() => stepUp.show({ use: "disableTotp" })}>
        {t("Turn off")}
      </Button>
    </SettingsRow>
  ) : (
    <SettingsRow title={t("Two-step verification")} description={t("Ask for a code from an authenticator app.")}>
      <Button disabled={isBusy} onClick={() => void openTotpSetup()}>
        {t("Set up")}
      </Button>
    </SettingsRow>
  );
}

function RecoveryCodesRow({ mfa: { recoveryCodesRemaining: left }, settings: { isBusy, stepUp } }: FactorRowProps) {
  const { t } = useTranslation();
  const counted = left === 1 ? "1 code left" : `${left} codes left`;
  return (
    <SettingsRow
      title={t("Recovery codes")}
      description={left > 0 ? counted : t("Use one if you lose your authenticator app or passkey.")}
    >
      {left > 0 && (
        <Button variant="ghost" disabled={isBusy} onClick={() => stepUp.show({ use: "reveal" })}>
          {t("View")}
        </Button>
      )}
      <Button disabled={isBusy} onClick={() => stepUp.show({ use: "regenerate" })}>
        {t("Generate new")}
      </Button>
    </SettingsRow>
  );
}
