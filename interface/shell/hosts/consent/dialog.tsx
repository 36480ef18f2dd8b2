import { msg } from "@shared/i18n/msg";
import { useTranslation } from "../../../base/i18n";
import { useJustAppeared } from "../../../base/use-just-appeared";
import { Button } from "../../../kit/button";
import { ModalShell } from "../../../kit/dialog/modal-shell";
import { FormAlert } from "../../../kit/fields/form-alert";
import { IllustratedEmpty } from "../../../kit/states/empty-state";
import type { ConsentFlow } from "./flow";
import { ConsentReadyBody, OAuthConsentSkeleton } from "./request-body";
import { type ConsentState, canSubmitApprove, hasEligibleTeam } from "./state";

const ZAPIER_CLIENT_ID = "zapier";

const FAILURE_COPY = {
  expired: { icon: "clock", title: msg("This request expired") },
  blocked: { icon: "lock", title: msg("This app can't connect") },
  error: { icon: "info", title: msg("Couldn't load this request") },
} as const;

interface ConsentProps {
  state: ConsentState;
  flow: ConsentFlow;
}

interface OAuthConsentDialogProps extends ConsentProps {
  open: boolean;
  onExited?: () => void;
}

export function OAuthConsentDialog({ state, flow, ...dialog }: OAuthConsentDialogProps) {
  const { t } = useTranslation();
  const { phase, request, banner, approveBlocked } = state;
  const isAsking = phase === "ready" || phase === "submitting";
  return (
    <ModalShell
      {...dialog}
      title={
        isAsking
          ? t("Connect {{name}} to Tarnivex", { name: request?.client.name ?? t("this app") })
          : t("Connect to Tarnivex")
      }
      wide
      dismissible={phase !== "submitting"}
      onClose={flow.close}
      banner={banner && <FormAlert variant={approveBlocked ? "warning" : "error"} message={banner} />}
      // With the same buttons, the focus would come back to "Approve" for a request that the user hasn't read yet.
      footer={(isAsking || phase === "loading") && <ConsentFooter key={request?.id} state={state} flow={flow} />}
    >
      <ConsentContent state={state} flow={flow} />
    </ModalShell>
  );
}

function ConsentFooter({ state, flow }: ConsentProps) {
  const { t } = useTranslation();
  const isNew = useJustAppeared(state.request?.id ?? null);
  const submitting = state.phase === "submitting";
  if (state.request && !hasEligibleTeam(state.request)) {
    return (
      <Button variant="ghost" disabled={submitting} onClick={flow.close}>
        {t("Close")}
      </Button>
    );
  }
  return (
    <>
      <Button disabled={state.phase !== "ready"} onClick={() => void flow.deny()}>
        {t("Deny")}
      </Button>
      <Button
        variant="primary"
        disabled={isNew || !canSubmitApprove(state)}
        loading={submitting}
        loadingLabel={t("Approving…")}
        onClick={() => void flow.approve()}
      >
        {t("Approve")}
      </Button>
    </>
  );
}

function ConsentContent({ state, flow }: ConsentProps) {
  const { t } = useTranslation();
  const { phase, request } = state;
  switch (phase) {
    case "idle":
      return null;
    case "loading":
      return <OAuthConsentSkeleton />;
    case "ready":
    case "submitting":
      return request && <ConsentReadyBody request={request} state={state} onToggleTeam={flow.toggleTeam} />;
    case "done":
      return (
        <IllustratedEmpty
          className="consent-outcome"
          icon="checkcircle"
          title={t("Connected. You can return to {{name}}.", { name: request?.client.name.trim() || t("the app") })}
          hint={
            request?.client.id === ZAPIER_CLIENT_ID &&
            t("If Zapier still shows this account as not connected, refresh the Zapier page.")
          }
          action={
            <Button variant="primary" autoFocus onClick={flow.close}>
              {t("Done", { context: "action" })}
            </Button>
          }
        />
      );
    default:
      return (
        <IllustratedEmpty
          className="consent-outcome"
          icon={FAILURE_COPY[phase].icon}
          title={t(FAILURE_COPY[phase].title)}
          hint={state.failureMessage}
          action={
            phase === "error" && (
              <Button variant="primary" onClick={flow.retry}>
                {t("Retry")}
              </Button>
            )
          }
          secondaryAction={<Button onClick={flow.close}>{t("Close")}</Button>}
        />
      );
  }
}
