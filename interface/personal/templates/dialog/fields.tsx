import { msg } from "@shared/i18n/msg";
import { taskPrioritySchema } from "@shared/productivity/tasks";
import type { TemplateCustomization } from "@shared/productivity/template-apply";
import type { ProjectTemplatePayload, TemplateContent } from "@shared/productivity/template-content";
import type { TemplateKind } from "@shared/productivity/templates";
import { useMemo } from "react";
import { useAuth } from "../../../auth/auth-context";
import { useTranslation } from "../../../base/i18n";
import { useProjectList } from "../../../core/projects/store";
import type { TeamProductivityScope } from "../../../core/teams/productivity-scope";
import { TeamVisibilityField } from "../../../core/teams/sharing/team-visibility-field";
import { Checkbox } from "../../../kit/fields/checkbox";
import { FormAlert } from "../../../kit/fields/form-alert";
import { FormField } from "../../../kit/fields/form-field";
import { PersonalComposeDescription, PersonalComposeTitle } from "../../../kit/form-dialog/compose-fields";
import { AppSelect } from "../../../kit/menus/app-select";
import { WindowedList } from "../../../kit/rows/windowed-list";
import { TASK_PRIORITY_OPTIONS } from "../../../tasks/model/constants";
import { getItemId } from "../../library/items";
import { PreviewGroupHeader } from "./breakdown";

interface FieldsProps {
  customization: TemplateCustomization;
  /** Only receives the changed values. */
  onChange: (change: TemplateCustomization) => void;
}

const KIND_FIELDS = {
  task: { noun: msg("task"), placeholder: msg("Task name"), title: "taskTitle", description: "taskDescription" },
  routine: { noun: msg("routine"), placeholder: msg("Routine name"), title: "routineTitle", description: null },
  project: {
    noun: msg("project"),
    placeholder: msg("Project name"),
    title: "projectTitle",
    description: "projectDescription",
  },
} as const;

interface TemplateApplyFormProps extends FieldsProps {
  content: TemplateContent;
  taskSelectionError: string | null;
}

export function TemplateApplyForm({ content, taskSelectionError, ...fields }: TemplateApplyFormProps) {
  const { t } = useTranslation();
  const { customization, onChange } = fields;
  const { placeholder, title, description } = KIND_FIELDS[content.kind];
  return (
    <>
      <PersonalComposeTitle
        id="template-apply-title"
        placeholder={t(placeholder)}
        required={false}
        value={customization[title] ?? ""}
        onChange={(text) => onChange({ [title]: text })}
      />
      {description && (
        <PersonalComposeDescription
          id="template-apply-description"
          rows={2}
          value={customization[description] ?? ""}
          onChange={(text) => onChange({ [description]: text })}
        />
      )}
      {content.kind === "task" && <TaskFields {...fields} />}
      {content.kind === "project" && content.payload.taskTemplates.length > 0 && (
        <IncludedTasks {...fields} payload={content.payload} error={taskSelectionError} />
      )}
    </>
  );
}

/** An empty field means no due date. */
const parseDueOffset = (text: string) => (text === "" ? null : Math.max(0, Number.parseInt(text, 10) || 0));

function TaskFields({ customization, onChange }: FieldsProps) {
  const { t } = useTranslation();
  return (
    <div className="template-apply__pair">
      <FormField label={t("Priority")}>
        <AppSelect
          options={TASK_PRIORITY_OPTIONS.map(({ value, label }) => ({ value, label: t(label) }))}
          value={customization.priority ?? "medium"}
          onChange={(priority) => onChange({ priority: taskPrioritySchema.parse(priority) })}
        />
      </FormField>
      <FormField label={t("Due in (days)")}>
        <input
          className="ui-input"
          type="number"
          min={0}
          max={365}
          value={customization.defaultDueOffsetDays ?? ""}
          onChange={(event) => onChange({ defaultDueOffsetDays: parseDueOffset(event.target.value) })}
        />
      </FormField>
    </div>
  );
}

function IncludedTasks(props: FieldsProps & { payload: ProjectTemplatePayload; error: string | null }) {
  const { customization, onChange, payload, error } = props;
  const { t } = useTranslation();
  const tasks = useMemo(
    () =>
      payload.taskTemplates
        .toSorted((one, other) => one.order - other.order)
        .map(({ taskTitle, order }, index) => ({ id: String(index), taskTitle, order })),
    [payload],
  );
  const included = customization.includedTaskOrders ?? tasks.map(({ order }) => order);
  const toggle = (order: number, checked: boolean) => {
    const others = included.filter((other) => other !== order);
    onChange({ includedTaskOrders: checked ? [...others, order].sort((one, other) => one - other) : others });
  };
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset has a layout of its own
    <div className="template-apply__tasks" role="group" aria-label={t("Include tasks")}>
      <PreviewGroupHeader label={t("Include tasks")} count={tasks.length} />
      <FormAlert variant="error" message={error} />
      <WindowedList
        items={tasks}
        getId={getItemId}
        renderItem={({ taskTitle, order }) => (
          <Checkbox
            label={taskTitle}
            checked={included.includes(order)}
            onChange={(event) => toggle(order, event.target.checked)}
          />
        )}
      />
    </div>
  );
}

export function TemplateApplyTeamFields(props: FieldsProps & { scope: TeamProductivityScope; kind: TemplateKind }) {
  const { customization, onChange, scope, kind } = props;
  const { t } = useTranslation();
  const { user } = useAuth();
  const { projects } = useProjectList(kind === "task" ? scope : null);
  const offered = projects.filter(({ status }) => status !== "archived");
  return (
    <>
      <TeamVisibilityField
        compact
        subject={t(KIND_FIELDS[kind].noun)}
        members={scope.members}
        currentUserId={user?.id}
        ownerUserId={user?.id}
        visibility={customization.visibility ?? "private"}
        sharedWithUserIds={customization.sharedWithUserIds ?? []}
        onVisibilityChange={(visibility) =>
          onChange({ visibility, ...(visibility !== "restricted" && { sharedWithUserIds: [] }) })
        }
        onSharedWithChange={(sharedWithUserIds) => onChange({ sharedWithUserIds })}
      />
      {kind === "task" && (
        <FormField label={t("Project")}>
          <AppSelect
            options={[
              { value: "", label: t("No project") },
              ...offered.map(({ id, title }) => ({ value: id, label: title })),
            ]}
            value={customization.projectId ?? ""}
            onChange={(projectId) => onChange({ projectId: projectId || null })}
          />
        </FormField>
      )}
    </>
  );
}
