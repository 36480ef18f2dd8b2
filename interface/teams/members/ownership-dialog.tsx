import { english } from "@shared/i18n/msg";
import type { TeamMember } from "@shared/teams/members";
import { canAppointSubtreeOwner } from "@shared/teams/roles";
import type { Team } from "@shared/teams/teams";
import { useEffect, useMemo, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { invalidateTeamDetailCache } from "../../core/teams/data/section";
import { useTeamMembers } from "../../core/teams/data/sections";
import { fetchTeamSubtree } from "../../core/teams/data/subtree";
import { useTeamPage } from "../../core/teams/page-context";
import { doOnce } from "../../data/lost-answers";
import { watchAccount } from "../../data/write-queue";
import { Button } from "../../kit/button";
import { ConfirmDialog } from "../../kit/dialog/confirm-dialog";
import { ModalShell } from "../../kit/dialog/modal-shell";
import { useConfirmedAction } from "../../kit/dialog/use-confirmed-action";
import { FormField } from "../../kit/fields/form-field";
import { RadioCards } from "../../kit/fields/radio-cards";
import { AppSelect } from "../../kit/menus/app-select";
import { RdListSkeleton } from "../../kit/rows/row-skeletons";
import { ErrorState } from "../../kit/states/error-state";
import { useToast } from "../../kit/toasts/toast-provider";
import type { MembersViewer } from "./member-actions";
import { TeamOwnershipMemberPicker } from "./ownership-picker";
import "./ownership-dialog.css";

export type OwnershipMode = "transfer" | "appoint";

interface TeamOwnershipDialogProps {
  open: boolean;
  initialMode: OwnershipMode;
  viewer: MembersViewer;
  onClose: () => void;
}

/** Transfers the ownership of this team to another member, or sets the owner of a team below it. */
export function TeamOwnershipDialog({ open, initialMode, viewer, onClose }: TeamOwnershipDialogProps) {
  const { t } = useTranslation();
  const { team } = useTeamPage();
  const { canTransfer, canAppoint, appointTeams } = useOwnershipCapabilities(viewer);
  const [choice, setChoice] = useState<{ mode: OwnershipMode; teamId?: string; userId?: string }>({
    mode: initialMode,
  });
  const isTransfer = choice.mode === "transfer";
  const targetTeam = isTransfer ? team : (appointTeams.find(({ id }) => id === choice.teamId) ?? appointTeams[0]);
  const members = useTeamMembers(targetTeam?.id ?? null);
  const candidates = useMemo(
    () => members.data.filter(({ role, userId }) => role !== "owner" && !(isTransfer && userId === viewer.userId)),
    [members.data, isTransfer, viewer.userId],
  );
  const target = candidates.find(({ userId }) => userId === choice.userId);
  const confirming = useOwnershipConfirm(onClose);
  const { isLoading } = confirming;

  const hint = isTransfer
    ? t("Select the member who will become owner.")
    : t("Select a team and member to assign as owner.");
  return (
    <>
      <ModalShell
        wide
        open={open}
        onClose={onClose}
        title={t("Manage ownership")}
        footer={
          <>
            {!target && <p className="ui-field__hint">{hint}</p>}
            <Button disabled={isLoading} onClick={onClose}>
              {t("Cancel")}
            </Button>
            <Button
              variant="primary"
              disabled={!target || isLoading}
              onClick={() => target && targetTeam && confirming.ask({ isTransfer, team: targetTeam, member: target })}
            >
              {t("Continue")}
            </Button>
          </>
        }
      >
        <div className="ownership">
          {canTransfer && canAppoint && (
            <RadioCards<OwnershipMode>
              label={t("Ownership action")}
              value={choice.mode}
              onChange={(mode) => setChoice({ mode, teamId: choice.teamId })}
              options={[
                {
                  value: "transfer",
                  title: t("Transfer this team"),
                  description: t("Hand off owner rights on the team you are viewing. You will become an admin."),
                },
                {
                  value: "appoint",
                  title: t("Assign child owner"),
                  description: t("Promote a member on a descendant team. The current owner becomes an admin."),
                },
              ]}
            />
          )}
          {!isTransfer && (
            <FormField label={t("Team")}>
              <AppSelect
                value={targetTeam?.id ?? ""}
                options={appointTeams.map(({ id, name }) => ({ value: id, label: name }))}
                placeholder={t("No descendant teams")}
                disabled={isLoading || appointTeams.length === 0}
                onChange={(teamId) => setChoice({ mode: "appoint", teamId })}
              />
            </FormField>
          )}
          <div className="ui-field">
            <span className="ui-field__label">{t("New owner")}</span>
            {members.isUnavailable && members.error ? (
              <ErrorState compact message={members.error} onRetry={members.refresh} />
            ) : targetTeam && !members.hasLoaded ? (
              <RdListSkeleton rows={3} />
            ) : (
              <TeamOwnershipMemberPicker
                key={targetTeam?.id}
                members={candidates}
                selectedUserId={choice.userId}
                disabled={isLoading}
                onChange={(userId) =>
                  setChoice({ ...choice, teamId: isTransfer ? choice.teamId : targetTeam?.id, userId })
                }
              />
            )}
          </div>
        </div>
      </ModalShell>
      {confirming.dialog}
    </>
  );
}

function useOwnershipCapabilities({ callerRole, isAncestorOwner }: MembersViewer) {
  const { team, subGroups } = useTeamPage();
  const [descendants, setDescendants] = useState<readonly Team[]>([]);
  const canTransfer = callerRole === "owner";
  useEffect(() => {
    if (canTransfer) {
      // If this fails, only the known sub-teams are offered.
      fetchTeamSubtree(team.id).then(setDescendants, () => {});
    }
  }, [canTransfer, team.id]);
  const below = descendants.length > 0 ? descendants : subGroups;
  return {
    canTransfer,
    canAppoint: isAncestorOwner || canAppointSubtreeOwner(callerRole, below.length > 0),
    appointTeams: isAncestorOwner ? [team, ...below.filter(({ id }) => id !== team.id)] : below,
  };
}

function useOwnershipConfirm(onChanged: () => void) {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { refreshMembersArea } = useTeamPage();
  const { subject, ask, dialog } = useConfirmedAction<{ isTransfer: boolean; team: Team; member: TeamMember }>({
    async run({ isTransfer, team, member: { userId } }) {
      const isSameAccount = watchAccount();
      await doOnce({
        key: ["owner", team.id, userId],
        send: () =>
          isTransfer
            ? window.teams.transferOwnership(team.id, { newOwnerId: userId })
            : window.teams.appointOwner(team.id, { userId }),
        isDone: async () =>
          (await window.teams.listMembers(team.id)).members.some(
            (member) => member.userId === userId && member.role === "owner",
          ),
      });
      if (isSameAccount()) {
        toast.success(isTransfer ? t("Ownership transferred") : t("Owner assigned"));
        invalidateTeamDetailCache(team.id);
        refreshMembersArea();
        onChanged();
      }
    },
    failureMessage: "Failed to update ownership",
  });
  const name = <b>{subject?.member.user?.username || t("this member")}</b>;
  const texts = subject?.isTransfer
    ? {
        title: t("Transfer ownership?"),
        message: (
          <>
            {english("Transfer ownership to")} {name}
            {english("? You will become an admin.")}
          </>
        ),
        confirmLabel: t("Transfer ownership"),
        holdConfirmLabel: t("Hold to transfer ownership"),
      }
    : {
        title: t("Assign owner?"),
        message: (
          <>
            {english("Assign")} {name} {english("as owner of")} <b>{subject?.team.name}</b>
            {english("? The current owner will become an admin.")}
          </>
        ),
        confirmLabel: t("Assign owner"),
        holdConfirmLabel: t("Hold to assign owner"),
      };
  return {
    ask,
    isLoading: dialog.isLoading,
    dialog: (
      <ConfirmDialog
        {...dialog}
        {...texts}
        tone="danger"
        confirmInteraction="hold"
        holdConfirmLoadingLabel={t("Working…")}
      />
    ),
  };
}
