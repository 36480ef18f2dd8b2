import { upsertById } from "@shared/common/upsert";
import type { TeamCustomRole } from "@shared/teams/roles";
import { useState } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { useTranslation } from "../../base/i18n";
import { teamRoles } from "../../core/teams/data/sections";
import { useTeamPage } from "../../core/teams/page-context";
import { makeOnce } from "../../data/lost-answers";
import { ConfirmDialog } from "../../kit/dialog/confirm-dialog";
import { useConfirmedAction } from "../../kit/dialog/use-confirmed-action";
import { useDialogSubject } from "../../kit/dialog/use-dialog-subject";
import { changedFields, replayField } from "../../kit/fields/forms";
import type { FormEdit } from "../../kit/fields/use-form";
import type { ContextMenuItem } from "../../kit/menus/context-menu-items";
import { useToast } from "../../kit/toasts/toast-provider";
import { replayGrantEdit } from "../../messaging/channels/tri-state";
import { RoleEditorPanel, type RoleEditorValues } from "./role-editor";

export type TeamRolesActions = ReturnType<typeof useTeamRolesActions>;

/** The actions for a team's custom roles, shared by the tab and the settings page. `overlays` contains the dialogs. */
export function useTeamRolesActions() {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { team, customRoles, resyncRoles } = useTeamPage();
  const editor = useDialogSubject<TeamCustomRole | "new">();
  const [error, setError] = useState<string | null>(null);

  async function finish(write: Promise<unknown>, message: string) {
    await write;
    toast.success(message);
    void resyncRoles();
  }
  const save = (send: () => Promise<TeamCustomRole>, message: string) =>
    finish(teamRoles.write({ only: team.id, send, commit: (roles, saved) => upsertById(roles, saved) }), message);

  const handleCreate = ({ defaultChannelGrants, ...values }: RoleEditorValues) =>
    save(
      () =>
        makeOnce({
          key: JSON.stringify(["role", team.id, values]),
          known: customRoles,
          send: () =>
            window.teams.createRole(team.id, {
              ...values,
              position: customRoles.length,
              ...(defaultChannelGrants && { defaultChannelGrants }),
            }),
          findMade: async (isNew) =>
            (await window.teams.listRoles(team.id)).roles.find((made) => made.name === values.name && isNew(made)),
        }),
      t("Role created"),
    );
  function handleUpdate(role: TeamCustomRole, values: RoleEditorValues, edit: FormEdit<RoleEditorValues>) {
    const { changed } = edit;
    const changesGrants = "defaultChannelGrants" in changed;
    async function send() {
      const roles = changed.permissions || changesGrants ? await teamRoles.readForWrite(team.id) : [];
      const stored = roles.find(({ id }) => id === role.id) ?? role;
      const { name, color } = values;
      return window.teams.updateRole(team.id, role.id, {
        ...("name" in changed && { name }),
        ...("color" in changed && { color }),
        ...("permissions" in changed && {
          permissions: replayField(
            edit.steps,
            "permissions",
            (seen, edited, current) => ({ ...current, ...changedFields(seen, edited) }),
            stored.permissions,
          ),
        }),
        ...(changesGrants && {
          defaultChannelGrants: replayField(
            edit.steps,
            "defaultChannelGrants",
            replayGrantEdit,
            stored.defaultChannelGrants ?? { allow: [], deny: [] },
          ),
        }),
      });
    }
    return save(send, t("Role updated"));
  }
  const deleting = useConfirmedAction<TeamCustomRole>({
    async run({ id }) {
      setError(null);
      const write = teamRoles.write({
        only: team.id,
        send: () => window.teams.deleteRole(team.id, id),
        commit: (roles) => roles.filter((role) => role.id !== id),
      });
      await finish(write, t("Role deleted"));
      editor.dialog.onClose();
    },
    failureMessage(failure) {
      const message = resolveErrorMessage(failure, "Failed to delete role");
      setError(message);
      return message;
    },
  });

  const edited = editor.subject === "new" ? null : editor.subject;
  return {
    sortedRoles: customRoles.toSorted((a, b) => a.position - b.position),
    error,
    openCreate: () => editor.show("new"),
    openEdit: editor.show,
    /** Empty for the role that everyone has. */
    deleteItems: (role: TeamCustomRole): ContextMenuItem[] =>
      role.isEveryone
        ? []
        : [{ id: "delete", label: t("Delete role"), destructive: true, onSelect: () => deleting.ask(role) }],
    overlays: (
      <>
        {editor.subject && (
          <RoleEditorPanel
            key={editor.key}
            open={editor.dialog.open}
            role={edited}
            onSave={(values, edit) => (edited ? handleUpdate(edited, values, edit) : handleCreate(values))}
            onDelete={edited && !edited.isEveryone ? () => deleting.ask(edited) : undefined}
            onClose={editor.dialog.onClose}
          />
        )}
        <ConfirmDialog
          {...deleting.dialog}
          title={t("Delete role?")}
          message={t("Members with this role will lose it. This cannot be undone.")}
          tone="danger"
          confirmLabel={t("Delete")}
        />
      </>
    ),
  };
}
