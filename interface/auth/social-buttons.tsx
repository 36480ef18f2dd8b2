import type { OAuthProvider } from "@shared/account/oauth-providers";
import { msg } from "@shared/i18n/msg";
import type { ReactNode } from "react";
import { useTranslation } from "../base/i18n";
import { Button } from "../kit/button";
import { RdIcon } from "../kit/rd-icon";
import { AppleMark, GoogleMark, MicrosoftMark } from "./provider-marks";
import { isNativeAppleSignInPlatform, type SignInWays } from "./use-sign-in-ways";
import "./social-buttons.css";

interface WayButton {
  way: OAuthProvider | "passkey";
  mark: ReactNode;
  label: string;
  name: string;
  busyLabel: string;
  busyName: string;
}

const BUTTONS: readonly WayButton[] = [
  {
    way: "google",
    mark: <GoogleMark />,
    label: msg("Google"),
    name: msg("Continue with Google"),
    busyLabel: msg("Opening…"),
    busyName: msg("Opening Google sign in"),
  },
  {
    way: "apple",
    mark: <AppleMark />,
    label: msg("Apple"),
    name: msg("Continue with Apple"),
    busyLabel: msg("Signing in…"),
    busyName: msg("Signing in with Apple"),
  },
  {
    way: "microsoft",
    mark: <MicrosoftMark />,
    label: msg("Microsoft"),
    name: msg("Continue with Microsoft"),
    busyLabel: msg("Opening…"),
    busyName: msg("Opening Microsoft sign in"),
  },
  {
    way: "passkey",
    mark: <RdIcon name="key" />,
    label: msg("Passkey"),
    name: msg("Sign in with passkey"),
    busyLabel: msg("Waiting…"),
    busyName: msg("Waiting for passkey"),
  },
];

interface AuthSocialButtonsProps {
  /** Hides the passkey, which a new account doesn't have yet. */
  isSignup?: boolean;
  ways: SignInWays;
}

/** Buttons for signing in with a provider or a passkey. */
export function AuthSocialButtons({ isSignup = false, ways }: AuthSocialButtonsProps) {
  const { t } = useTranslation();
  const running = ways.passkeyBusy ? "passkey" : ways.oauthProviderLoading;
  return (
    <div>
      <div className="auth__social">
        {BUTTONS.filter(({ way }) => !isSignup || way !== "passkey").map(
          ({ way, mark, label, name, busyLabel, busyName }) => (
            <Button
              key={way}
              size="lg"
              disabled={ways.blocked}
              loading={way === running}
              loadingLabel={t(busyLabel)}
              aria-label={t(way === running ? busyName : name)}
              onClick={() => void (way === "passkey" ? ways.handlePasskeyClick() : ways.handleOAuthClick(way))}
            >
              {mark}
              {t(label)}
            </Button>
          ),
        )}
      </div>
      <AuthSocialStatus running={running} onCancel={ways.handleOAuthCancel} />
    </div>
  );
}

function resolveStatus(running: WayButton["way"], appleIsNative: boolean): string {
  if (running === "passkey") {
    return msg("Complete the passkey prompt to continue.");
  }
  if (running === "apple") {
    return appleIsNative
      ? msg("Complete the Apple sign-in prompt to continue.")
      : msg("Complete Apple sign-in in your browser.");
  }
  return msg("Complete sign-in in your browser.");
}

interface AuthSocialStatusProps {
  running: WayButton["way"] | null;
  onCancel: () => void;
}

/** Tells the user where to continue. Only a sign-in in the browser can be cancelled here. */
function AuthSocialStatus({ running, onCancel }: AuthSocialStatusProps) {
  const { t } = useTranslation();
  const appleIsNative = isNativeAppleSignInPlatform();
  const isInBrowser = running !== null && running !== "passkey" && !(running === "apple" && appleIsNative);
  return (
    <div className="auth__status">
      <span role="status">{running && t(resolveStatus(running, appleIsNative))}</span>
      {isInBrowser && (
        <Button variant="ghost" size="sm" onClick={onCancel}>
          {t("Cancel")}
        </Button>
      )}
    </div>
  );
}
