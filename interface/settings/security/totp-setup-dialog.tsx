import { english } from "@shared/i18n/msg";
import { useEffect, useId, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { ModalShell } from "../../kit/dialog/modal-shell";
import { FormAlert } from "../../kit/fields/form-alert";
import { canSubmitTotpCode, OtpCodeField } from "../../kit/fields/otp-code-field";
import type { MfaSettings } from "./use-mfa-settings";
import "./dialogs.css";

const QR_DISPLAY_SIZE = 160;

export function TotpSetupDialog({ settings: { totpSetup, isBusy, verifyTotp, totpError } }: { settings: MfaSettings }) {
  const { t } = useTranslation();
  const codeId = useId();
  const [code, setCode] = useState("");
  const { secret, otpauthUri } = totpSetup.subject ?? {};

  const verify = (sentCode: string) => void verifyTotp(sentCode, () => setCode(""));

  return (
    <ModalShell
      {...totpSetup.dialog}
      wide
      title={t("Set up authenticator app")}
      onSubmit={() => canSubmitTotpCode(code) && verify(code)}
      footer={
        <>
          <Button variant="ghost" onClick={totpSetup.dialog.onClose}>
            {t("Cancel")}
          </Button>
          <Button type="submit" variant="primary" loading={isBusy} disabled={!canSubmitTotpCode(code)}>
            {t("Verify and enable")}
          </Button>
        </>
      }
    >
      <div className="security-dialog">
        <p>
          {t(
            "Scan the QR code with an authenticator app like Google Authenticator or 1Password, then enter the 6-digit code it shows.",
          )}
        </p>
        <FormAlert variant="error" message={totpError} />
        <div className="totp-setup">
          {otpauthUri && <TotpQrCode key={otpauthUri} value={otpauthUri} label={t("Authenticator setup QR code")} />}
          <div className="security-dialog">
            {secret && (
              <div className="totp-setup__key">
                <span>{english("Can't scan? Enter this setup key")}</span>
                <code>{secret}</code>
              </div>
            )}
            <OtpCodeField
              id={codeId}
              label={t("Authenticator code")}
              value={code}
              disabled={isBusy}
              focusOnMount
              onChange={setCode}
              onComplete={verify}
            />
          </div>
        </div>
      </div>
    </ModalShell>
  );
}

/** Takes up its space while loading, so that the field below doesn't move. */
function TotpQrCode({ value, label }: { value: string; label: string }) {
  const [image, setImage] = useState<string | null>(null);
  useEffect(() => {
    import("uqr")
      // Black on white in both themes, with a wide margin: many authenticator apps can't read anything else.
      .then(({ renderSVG }) => renderSVG(value, { border: 4 }))
      .then(
        (svg) => setImage(`data:image/svg+xml,${encodeURIComponent(svg)}`),
        // If the QR code can't be drawn, the user can still type the setup key.
        () => setImage(null),
      );
  }, [value]);
  const size = { width: QR_DISPLAY_SIZE, height: QR_DISPLAY_SIZE };
  return <div style={size}>{image && <img {...size} src={image} alt={label} draggable={false} />}</div>;
}
