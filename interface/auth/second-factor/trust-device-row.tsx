import { useTranslation } from "../../base/i18n";
import { Checkbox } from "../../kit/fields/checkbox";
import type { SignInWays } from "../use-sign-in-ways";

export function TrustDeviceRow({ ways: { mfa, isSubmitting } }: { ways: SignInWays }) {
  const { t } = useTranslation();
  return (
    <Checkbox
      label={t("Remember this device for 30 days")}
      checked={mfa.trustDevice}
      disabled={isSubmitting}
      onChange={(event) => mfa.setTrustDevice(event.target.checked)}
    />
  );
}
