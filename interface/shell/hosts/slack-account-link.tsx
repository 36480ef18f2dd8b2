/*
 * Takes account link tokens from `window.slack`, holds one at a time as an open question, and
 * completes the link after the user confirms. `token` is both the pending value and the switch
 * that opens the dialog, so confirming and cancelling both set it to null.
 */
import { resolveUserPrimaryLabel } from "@shared/teams/people";
import { useEffect, useRef, useState } from "react";
import { useAuth } from "../../auth/auth-context";
import { resolveErrorMessage } from "../../base/error-messages";
import { useTranslation } from "../../base/i18n";
import { useJustAppeared } from "../../base/use-just-appeared";
import { ConfirmDialog } from "../../kit/dialog/confirm-dialog";
import { useToast } from "../../kit/toasts/toast-provider";

/** Asks before linking. Otherwise a link from another person could connect their Slack identity to this account. */
export function SlackAccountLinkHost() {
  const { t } = useTranslation();
  const { user } = useAuth();
  const { token, link, cancel } = useSlackAccountLink();
  // Confirming is disabled while the question has just appeared, so a click or key press already
  // under way can't answer it.
  const isNew = useJustAppeared(token);
  const name = user ? resolveUserPrimaryLabel(user.displayName, user.username) : "";
  return (
    <ConfirmDialog
      open={token !== null}
      title={t("Link your Slack account?")}
      message={t("Actions you take in Slack will then count as {{name}}'s in Tarnivex.", { name })}
      confirmLabel={t("Link account")}
      confirmDisabled={isNew}
      onConfirm={() => void link()}
      onCancel={cancel}
    />
  );
}

function useSlackAccountLink() {
  const { t } = useTranslation();
  const { toast } = useToast();
  const [token, setToken] = useState<string | null>(null);
  // Tokens whose linking has started. They stay here even after a failure, so the same token isn't
  // asked about again. A cancelled token isn't added and can open the question again.
  const sent = useRef(new Set<string>());

  useEffect(
    () =>
      window.slack?.onAccountLinkToken?.((arrived) => {
        if (!sent.current.has(arrived)) {
          // Ignore a second link while a question is open, so that the user answers the one they have read.
          setToken((asked) => asked ?? arrived);
        }
      }),
    [],
  );

  return {
    token,
    cancel: () => setToken(null),
    async link() {
      if (token === null || sent.current.has(token)) {
        return;
      }
      // Must happen before the `await`. A second call from the same render still sees the old
      // `token`, and only this entry stops it.
      sent.current.add(token);
      setToken(null);
      try {
        const { workspaceName } = await window.slack.completeAccountLink(token);
        toast.success(
          workspaceName ? t("Slack account linked — {{workspaceName}}", { workspaceName }) : t("Slack account linked"),
        );
      } catch (failure) {
        toast.error(resolveErrorMessage(failure, "Could not link your Slack account"));
      }
    },
  };
}
