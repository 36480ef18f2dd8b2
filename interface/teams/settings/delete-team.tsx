import { english, msg } from "@shared/i18n/msg";
import { teamHref, teamsHref } from "@shared/links/routes";
import type { Team } from "@shared/teams/teams";
import { useState } from "react";
import { useNavigate } from "react-router";
import { useTranslation } from "../../base/i18n";
import { useTeams } from "../../core/teams/context";
import { dispatchTeamsDataChanged } from "../../data/data-events";
import { Button } from "../../kit/button";
import { ConfirmDialog } from "../../kit/dialog/confirm-dialog";
import { useWrite } from "../../kit/use-write";

/** For the team's owner. Deleting a top-level team also deletes the teams below it, so the user is asked twice. */
export function DeleteTeamButton({ team }: { team: Team }) {
  const { t } = useTranslation();
  const { run } = useWrite();
  const navigate = useNavigate();
  const { deleteTeam } = useTeams();
  const [step, setStep] = useState<"warning" | "final" | null>(null);
  const { parentTeamId } = team;
  const isMain = !parentTeamId;

  // The page is closed before the request is sent, so errors are shown as a toast.
  async function runDeletion() {
    setStep(null);
    void navigate(parentTeamId ? teamHref(parentTeamId) : teamsHref, { replace: true });
    await run(() => deleteTeam(team.id), {
      failed: msg("Failed to delete team"),
      onDone: () => parentTeamId && dispatchTeamsDataChanged({ teamId: parentTeamId, scope: "subgroups" }),
    });
  }

  const warning = (
    <>
      <p>
        {english("You are about to delete")} <b>{team.name}</b>.
      </p>
      <p>
        {isMain
          ? t(
              "This permanently deletes the team, every nested sub team, channels, and messages. Members lose access immediately.",
            )
          : t("This permanently deletes this team and any nested teams inside it. Members lose access immediately.")}
      </p>
      <p>{t("This cannot be undone.")}</p>
    </>
  );
  const lastChance = (
    <>
      <p>
        {english("Last chance. Delete")} <b>{team.name}</b> {english("and everything inside it?")}
      </p>
      <p>{t("All nested teams, channels, tasks, and history tied to this organization will be removed.")}</p>
      <p>{t("There is no recovery after this step.")}</p>
    </>
  );
  return (
    <>
      <Button variant="dangerOutline" size="sm" onClick={() => setStep("warning")}>
        {t("Delete team")}
      </Button>
      <ConfirmDialog
        open={step === "warning"}
        tone="danger"
        title={isMain ? t("Delete main team?") : t("Delete team?")}
        message={warning}
        confirmLabel={t("Continue")}
        confirmInteraction={isMain ? "click" : "hold"}
        holdConfirmLabel={t("Hold to delete team")}
        onConfirm={() => (isMain ? setStep("final") : void runDeletion())}
        onCancel={() => setStep(null)}
      />
      <ConfirmDialog
        open={step === "final"}
        tone="danger"
        title={t("Delete permanently?")}
        message={lastChance}
        confirmInteraction="hold"
        holdConfirmLabel={t("Hold to delete permanently")}
        onConfirm={() => void runDeletion()}
        onCancel={() => setStep(null)}
      />
    </>
  );
}
