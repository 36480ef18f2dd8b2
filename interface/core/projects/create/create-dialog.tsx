import type { LifeContext } from "@shared/common/life-context";
import type { Project } from "@shared/productivity/projects";
import { useId } from "react";
import { flushSync } from "react-dom";
import { useTranslation } from "../../../base/i18n";
import { avatarToneForId, teamInitials } from "../../../kit/avatar-tone";
import { Chip } from "../../../kit/chip";
import { useGuardedNavigate } from "../../../kit/dialog/unsaved-changes";
import { useForm } from "../../../kit/fields/use-form";
import { PersonalComposeChipRow } from "../../../kit/form-dialog/chip-row";
import { PersonalComposeDescription, PersonalComposeTitle } from "../../../kit/form-dialog/compose-fields";
import { PersonalFormDialog } from "../../../kit/form-dialog/personal-form-dialog";
import { ComposeModalScopeHeader } from "../../../kit/form-dialog/scope-header";
import { RdIcon } from "../../../kit/rd-icon";
import { buildProjectAccessPatch } from "../access";
import { DEFAULT_PROJECT_COLOR } from "../colors";
import { projectTemplatesHref } from "../links";
import type { ProjectScope } from "../requests";
import { ACCESS_CHOICES, AccessChip, type AccessChoiceId, ColorChip, LifeContextChip } from "./chips";
import { createProject } from "./create-project";

interface ProjectCreateDialogProps {
  open: boolean;
  scope: ProjectScope & { teamName?: string };
  /** Also called if the dialog was closed before the answer arrived. */
  onCreated: (project: Project) => void;
  onClose: () => void;
}

interface Values {
  title: string;
  description: string;
  color: string;
  lifeContext: LifeContext;
  access: AccessChoiceId;
}

export function ProjectCreateDialog({ open, scope, onCreated, onClose }: ProjectCreateDialogProps) {
  const { t } = useTranslation();
  const navigate = useGuardedNavigate();
  const id = useId();
  const { teamId, teamName = "" } = scope;
  const form = useForm<Values>({
    open,
    initial: {
      title: "",
      description: "",
      color: DEFAULT_PROJECT_COLOR,
      lifeContext: scope.lifeContext,
      access: "view",
    },
    check: ({ title }) => ({ title: !title.trim() && t("Enter a project name.") }),
    async submit({ title, description, color, lifeContext, access }) {
      const draft = {
        title: title.trim(),
        description: description.trim() || null,
        color,
        status: "active" as const,
        ...(teamId && buildProjectAccessPatch(ACCESS_CHOICES[access])),
      };
      onCreated(await createProject({ teamId, lifeContext }, draft));
    },
    written: ["title", "description"],
    onDone: onClose,
  });
  const { values, set } = form;

  return (
    <PersonalFormDialog
      {...form.dialog}
      open={open}
      compose
      composeTitle={values.title}
      title={t("New project")}
      titleSlot={
        teamId && (
          <ComposeModalScopeHeader
            workspaceLabel={teamName}
            workspaceInitial={teamInitials(teamName)}
            workspaceTone={avatarToneForId(teamId)}
            actionLabel={t("New project")}
          />
        )
      }
      submitLabel={t("Create project")}
      loadingLabel={t("Creating…")}
      isDirty={`${values.title}${values.description}`.trim() !== ""}
      error={form.firstError}
      onClose={onClose}
    >
      <PersonalComposeTitle id={`${id}-title`} placeholder={t("Project name")} {...form.text("title")} />
      <PersonalComposeDescription id={`${id}-description`} {...form.text("description")} />
      <PersonalComposeChipRow>
        <ColorChip value={values.color} onChange={(color) => set({ color })} />
        {teamId ? (
          <AccessChip value={values.access} onChange={(access) => set({ access })} />
        ) : (
          <LifeContextChip value={values.lifeContext} onChange={(lifeContext) => set({ lifeContext })} />
        )}
        <Chip
          as="button"
          variant="filter"
          icon={<RdIcon name="grid" size="sm" />}
          onClick={() => {
            // Close this form first. The task form from which it may have been opened is then still asked about.
            flushSync(onClose);
            navigate(projectTemplatesHref(teamId));
          }}
        >
          {t("From template")}
        </Chip>
      </PersonalComposeChipRow>
    </PersonalFormDialog>
  );
}
