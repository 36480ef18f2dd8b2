import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import type { FormFieldErrors } from "@shared/errors/form-errors";
import { english, msg } from "@shared/i18n/msg";
import { teamDetailHref, teamsHref } from "@shared/links/routes";
import type { InvitePreview } from "@shared/teams/invitations";
import { inviteUsesLabel, isValidInviteCode, normalizeInviteCode } from "@shared/teams/invite-codes";
import type { Team } from "@shared/teams/teams";
import { useState } from "react";
import { useNavigate } from "react-router";
import { useAuth } from "../../auth/auth-context";
import { resolveErrorMessage } from "../../base/error-messages";
import { mapApiErrorToFields } from "../../base/field-errors";
import { useTranslation } from "../../base/i18n";
import { useTeams } from "../../core/teams/context";
import { formatPrivacyLabel, formatTeamRoleLabel, visibilityIcon } from "../../core/teams/labels";
import { formatRelativeExpiry } from "../../core/teams/members/display";
import { TeamAvatar } from "../../kit/avatar";
import { Button } from "../../kit/button";
import { classNames } from "../../kit/class-names";
import { ModalShell } from "../../kit/dialog/modal-shell";
import { FormAlert } from "../../kit/fields/form-alert";
import { FormField } from "../../kit/fields/form-field";
import { RdIcon } from "../../kit/rd-icon";
import { useToast } from "../../kit/toasts/toast-provider";
import { InviteCodeSegmentInput } from "./code-input";
import { isAlreadyMember, joinInviteAlertVariant } from "./outcomes";
import { buildInviteAuthLinks, storePendingInviteCode } from "./pending-code";
import { inviteIsBlocked, loadInvite } from "./preview";
import { useAcceptInvite } from "./use-accept-invite";
import "./preview-card.css";

/** The result of checking the code in the field. */
interface Lookup {
  preview?: InvitePreview;
  errorCode?: string;
  errors?: FormFieldErrors;
}

const refusalOf = (failure: unknown, fallback: string): Lookup => ({
  errorCode: normalizeAuthIpcError(failure).code,
  errors: mapApiErrorToFields(failure, fallback),
});

interface JoinWithInviteCodeDialogProps {
  open: boolean;
  onClose: () => void;
  onExited?: () => void;
}

export function JoinWithInviteCodeDialog(frame: JoinWithInviteCodeDialogProps) {
  const { t } = useTranslation();
  const { toast } = useToast();
  const navigate = useNavigate();
  const { isAuthenticated, user } = useAuth();
  const { teams, refresh } = useTeams();
  const [typed, setTyped] = useState("");
  const [{ preview, errorCode, errors = {} }, setLookup] = useState<Lookup>({});
  const [isLooking, setLooking] = useState(false);
  const invite = useAcceptInvite({
    open: frame.open,
    showFailure(failure) {
      setLookup({ preview, ...refusalOf(failure, msg("Failed to join team")) });
      return true;
    },
  });
  const code = normalizeInviteCode(typed);
  const isBusy = isLooking || invite.busy !== null;

  async function lookUp() {
    if (!isValidInviteCode(code)) {
      setLookup({ errorCode: "VALIDATION_ERROR", errors: { code: t("Enter a valid 8-character invite code.") } });
      return;
    }
    setLookup({});
    setLooking(true);
    try {
      const { preview: found, refusal } = await loadInvite(code, user?.id);
      setLookup({ preview: found, errorCode: refusal?.code, errors: refusal && { __general__: refusal.message } });
    } catch (failure) {
      setLookup(refusalOf(failure, msg("Invitation not found or no longer valid")));
    }
    setLooking(false);
  }

  function leaveFor(path: string) {
    frame.onClose();
    void navigate(path);
  }

  async function join() {
    if (!isAuthenticated) {
      storePendingInviteCode(code);
      leaveFor(buildInviteAuthLinks(code).loginHref);
      return;
    }
    if (await invite.accept(code)) {
      frame.onClose();
    }
  }

  /** The preview only contains the team's name, not its id. */
  async function openTeam(teamName: string) {
    const isMeant = ({ name }: Team) => name.trim().toLowerCase() === teamName.trim().toLowerCase();
    let team = teams.find(isMeant);
    setLooking(true);
    try {
      if (!team) {
        team = (await window.teams.list({})).teams.find(isMeant);
        await refresh({ force: true });
      }
      leaveFor(team ? teamDetailHref(team.id) : teamsHref);
    } catch (failure) {
      toast.error(resolveErrorMessage(failure));
    }
    setLooking(false);
  }

  function primaryAction() {
    if (!preview) {
      return { type: "submit", children: t("Look up code") } as const;
    }
    if (isAlreadyMember(errorCode)) {
      return { children: t("Open team"), onClick: () => void openTeam(preview.teamName) };
    }
    const children = isAuthenticated ? t("Join team") : t("Sign in to join");
    return { children, disabled: errorCode !== undefined, onClick: () => void join() };
  }

  const { code: codeError, ...otherErrors } = errors;
  const banner = Object.values(otherErrors)[0];
  return (
    <ModalShell
      {...frame}
      title={t("Join with invite code")}
      onSubmit={() => void lookUp()}
      banner={banner && <FormAlert variant={joinInviteAlertVariant(errorCode)} message={banner} />}
      footer={
        <>
          <Button onClick={frame.onClose}>{t("Cancel")}</Button>
          <Button variant="primary" loading={isBusy} loadingLabel={t("Working…")} {...primaryAction()} />
        </>
      }
    >
      <FormField
        label={t("Invite code")}
        error={codeError}
        hint={preview ? undefined : t("Enter the code shared by a team admin. Codes expire within 24 hours.")}
      >
        <InviteCodeSegmentInput
          focusOnMount
          disabled={isBusy}
          value={typed}
          onChange={(next) => {
            setTyped(next);
            setLookup({});
          }}
        />
      </FormField>
      {preview && <JoinInvitePreviewCard preview={preview} blocked={inviteIsBlocked(preview)} />}
    </ModalShell>
  );
}

function JoinInvitePreviewCard({ preview, blocked }: { preview: InvitePreview; blocked: boolean }) {
  const { teamName, teamPrivacy, role, expiresAt, maxUses, useCount } = preview;
  const facts = [formatPrivacyLabel(teamPrivacy), formatRelativeExpiry(expiresAt), inviteUsesLabel(maxUses, useCount)];
  return (
    <div className={classNames("invite-card", blocked && "invite-card--blocked")} role="status">
      <div className="invite-card__team">
        <TeamAvatar id={teamName} name={teamName} size="md" />
        <div>
          <p className="invite-card__name clip">{teamName}</p>
          <p className="invite-card__fact">
            <RdIcon name="shield" size="sm" />
            {english(`Join as ${formatTeamRoleLabel(role)}`)}
          </p>
        </div>
      </div>
      <p className="invite-card__fact">
        <RdIcon name={visibilityIcon(teamPrivacy)} size="sm" />
        {facts.filter(Boolean).join(" · ")}
      </p>
    </div>
  );
}
