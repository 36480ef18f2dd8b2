import type { UpdatePolicyView, UpdateStatus } from "@shared/updates";
import { useId } from "react";
import { useTranslation } from "../../base/i18n";
import { BrandLogo } from "../../kit/brand-logo";
import { Button } from "../../kit/button";
import { ProgressBar } from "../../kit/states/progress-bar";
import {
  isRequiredOverlayVisible,
  type RequiredUpdateAction,
  type RequiredUpdateView,
  resolveRequiredUpdateView,
} from "./required-update";
import { UpdateCover } from "./update-cover";
import { useClientUpdatePolicy } from "./use-client-update-policy";
import { useUpdateStatus } from "./use-update-status";

type Handlers = Readonly<Record<RequiredUpdateAction, () => void>>;

/** Refused while offline. The user can press the button again. */
const whateverComes = () => {};

/** Covers the window if the service no longer accepts this version. */
export function RequiredUpdateGate() {
  const policy = useClientUpdatePolicy();
  const { status, check } = useUpdateStatus();
  if (!policy || !isRequiredOverlayVisible(policy, status)) {
    return null;
  }
  const handlers = {
    restart: () => void window.updater.install().catch(whateverComes),
    installer: () => void window.updater.openInstaller().catch(whateverComes),
    retry: check,
  };
  return <RequiredUpdateOverlay policy={policy} status={status} handlers={handlers} />;
}

interface RequiredUpdateOverlayProps {
  policy: UpdatePolicyView;
  status: UpdateStatus;
  handlers: Handlers;
}

function RequiredUpdateOverlay({ policy, status, handlers }: RequiredUpdateOverlayProps) {
  const { t } = useTranslation();
  const id = useId();
  const view = resolveRequiredUpdateView(policy, status);
  const { currentVersion: current, minimumVersion: minimum, message } = policy;
  return (
    <UpdateCover labelledBy={`${id}-title`} describedBy={`${id}-text`}>
      <BrandLogo />
      <h1 id={`${id}-title`}>{t("Update required to continue")}</h1>
      <p id={`${id}-text`}>
        {minimum
          ? t("This version of Tarnivex ({{current}}) must be updated. Version {{minimum}} or newer is required.", {
              current,
              minimum,
            })
          : t("This version of Tarnivex ({{current}}) must be updated before you can continue.", { current })}
      </p>
      {message && <p>{message}</p>}
      <RequiredUpdateStatusLine view={view} />
      {view.phase !== "installer" && view.phase !== "failed" && (
        <ProgressBar label={t("Update progress")} percent={view.percent} />
      )}
      <RequiredUpdateActions view={view} handlers={handlers} />
    </UpdateCover>
  );
}

function RequiredUpdateStatusLine({ view }: { view: RequiredUpdateView }) {
  const { t } = useTranslation();
  const texts = {
    countdown: view.paused
      ? t("Paused while you are on a call. Tarnivex restarts when the call ends.")
      : t("Restarting in {{seconds}} seconds to install version {{version}}.", {
          seconds: view.countdownSeconds,
          version: view.version ?? "",
        }),
    downloading: (
      <span aria-live="off">
        {t("Downloading the update… {{percent}}%", { percent: Math.round(view.percent ?? 0) })}
      </span>
    ),
    installer: t("Automatic install is not available on this device. Download the installer to continue."),
    failed: t("The update didn't download. Tarnivex keeps trying in the background."),
    checking: t("Checking for the update…"),
  };
  return <p role="status">{texts[view.phase]}</p>;
}

function RequiredUpdateActions({ view: { primary }, handlers }: { view: RequiredUpdateView; handlers: Handlers }) {
  const { t } = useTranslation();
  const labels = { restart: t("Restart now"), installer: t("Download installer"), retry: t("Try again") };
  return (
    <div className="update-cover__actions">
      <Button variant="primary" onClick={handlers[primary]}>
        {labels[primary]}
      </Button>
      {primary !== "installer" && (
        <Button variant="ghost" onClick={handlers.installer}>
          {labels.installer}
        </Button>
      )}
    </div>
  );
}
