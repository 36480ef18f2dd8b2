import { msg } from "@shared/i18n/msg";
import type { Team } from "@shared/teams/teams";
import { useState } from "react";
import { t } from "../../base/i18n";
import { useTeams } from "../../core/teams/context";
import { teamCore } from "../../core/teams/data/team";
import { useWrite } from "../../kit/use-write";

type Draft = Pick<Team, "name" | "privacy" | "joinPolicy" | "category"> & { description: string };
type Patch = Partial<Pick<Team, keyof Draft>>;

const draftFromTeam = ({ name, description, privacy, joinPolicy, category }: Team): Draft => ({
  name,
  description: description ?? "",
  privacy,
  joinPolicy,
  category,
});

export const teamHasJoiningSettings = (team: Team): boolean => !team.parentTeamId && team.kind !== "department";

/** Only includes changed fields. */
export function teamGeneralPatch(
  team: Team,
  { name, description, privacy, joinPolicy, category }: Partial<Draft>,
): Patch {
  const differs = <Field extends keyof Draft>(field: Field, value: Draft[Field] | undefined) =>
    value !== undefined && value !== draftFromTeam(team)[field];
  return {
    ...(differs("name", name?.trim()) && { name: name?.trim() }),
    ...(differs("description", description?.trim()) && { description: description?.trim() || null }),
    ...(teamHasJoiningSettings(team) && {
      ...(differs("privacy", privacy) && { privacy }),
      ...(differs("joinPolicy", joinPolicy) && { joinPolicy }),
      ...(differs("category", category) && { category }),
    }),
  };
}

/** Only stores the edited fields. All others follow the team. */
export function useTeamGeneralForm(team: Team) {
  const { refresh } = useTeams();
  const [edits, setEdits] = useState<Partial<Draft>>({});
  const [isSaving, setSaving] = useState(false);
  const { run, error, dismissError } = useWrite();

  const stored = draftFromTeam(team);
  const draft = { ...stored, ...edits };
  const patch = teamGeneralPatch(team, edits);
  const hasChanges = Object.keys(patch).length > 0;
  const nameError = draft.name.trim() ? null : t("Give the team a name.");

  async function save() {
    if (nameError || !hasChanges || isSaving) {
      return;
    }
    setSaving(true);
    const send = () =>
      teamCore.write({
        turn: team.id,
        only: team.id,
        send: () => window.teams.update(team.id, patch),
        commit: (core, saved) => ({ ...core, team: { ...core.team, ...saved } }),
      });
    await run(send, {
      done: msg("Team updated"),
      failed: msg("Could not save team settings"),
      typed: edits.description,
      onDone() {
        setEdits({});
        void refresh({ force: true });
      },
    });
    setSaving(false);
  }

  return {
    draft,
    hasChanges,
    nameError,
    isSaving,
    error,
    save,
    /** A field that is changed back no longer counts as edited. */
    set: <Field extends keyof Draft>(field: Field, value: Draft[Field]) =>
      setEdits((before) => {
        const next = { ...before, [field]: value };
        if (value === stored[field]) {
          delete next[field];
        }
        return next;
      }),
    discard() {
      setEdits({});
      dismissError();
    },
  };
}
