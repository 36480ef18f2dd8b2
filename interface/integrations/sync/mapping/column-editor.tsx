import { msg } from "@shared/i18n/msg";
import { TASK_PRIORITY_LABELS, TASK_STATUS_LABELS } from "@shared/productivity/task-labels";
import { taskPrioritySchema, taskStatusSchema } from "@shared/productivity/tasks";
import { t, useTranslation } from "../../../base/i18n";
import { FieldError } from "../../../kit/fields/field-error";
import { AppSelect } from "../../../kit/menus/app-select";
import type { SelectOption } from "../../../kit/menus/select-options";
import {
  type ColumnItem,
  type ColumnMappingDraft,
  type ColumnSchema,
  type LabelUse,
  setLabelUse,
  withEntry,
} from "./column-draft";
import type { EditorProps } from "./draft";
import { MapHead, MapNote, MapRow, MapRows, SwitchRow } from "./rows";

/** The input accepts slightly more than can be saved. */
const CATEGORY_INPUT_MAX = 120;

/** In English. "{{name}}" stands for the column or label. */
export interface ColumnEditorTexts {
  group: string;
  column: string;
  columnStatus: string;
  noColumns: string;
  label: string;
  labelUse: string;
  categoryName: string;
  dueDateHint: string;
  completed: string;
  completedHint: string;
}

interface ColumnEditorProps extends EditorProps<ColumnSchema, ColumnMappingDraft> {
  texts: ColumnEditorTexts;
  /** The name under which errors of the columns are stored. */
  columnsRow: string;
  /** Whether labels can be mapped to priorities. */
  labelsTellPriority?: boolean;
}

const idOf = ({ id }: { id: string }) => id;

/** Labels without a name are described by their colour. */
const displayName = ({ name, color }: ColumnItem): string =>
  name.trim() || (color ? t("Unnamed ({{color}})", { color }) : t("Unnamed"));

const LABEL_PRIORITIES = {
  urgent: msg("Priority: Urgent"),
  high: msg("Priority: High"),
  medium: msg("Priority: Medium"),
  low: msg("Priority: Low"),
};

export function ColumnMappingEditor(props: ColumnEditorProps) {
  const { texts, columnsRow, schema, draft, errors, disabled, onChange } = props;
  const { t } = useTranslation();
  const none = { value: "", label: t("Not synced") };
  const statuses = [none, ...taskStatusSchema.options.map((value) => ({ value, label: t(TASK_STATUS_LABELS[value]) }))];
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset has a layout of its own
    <div role="group" aria-label={t(texts.group)}>
      <MapHead left={t(texts.column)} right={t("Tarnivex status")} />
      <MapRows items={schema.columns} getId={idOf}>
        {({ id, name }) => (
          <MapRow label={name}>
            <AppSelect
              size="sm"
              aria-label={t(texts.columnStatus, { name })}
              value={draft.columns.get(id) ?? ""}
              options={statuses}
              disabled={disabled}
              onChange={(value) =>
                onChange({
                  ...draft,
                  columns: withEntry(draft.columns, id, taskStatusSchema.options.find((one) => one === value) ?? ""),
                })
              }
            />
          </MapRow>
        )}
      </MapRows>
      {schema.columns.length === 0 && <MapNote>{t(texts.noColumns)}</MapNote>}
      <FieldError>{errors[columnsRow]}</FieldError>
      {schema.priorityFields.length > 0 && <PriorityField {...props} none={none} />}
      {schema.labels.length > 0 && <LabelRows {...props} none={none} />}
      <MapHead left={t("Options")} />
      <SwitchRow
        label={t("Due date")}
        hint={t(texts.dueDateHint)}
        checked={draft.dueDate}
        disabled={disabled}
        onToggle={() => onChange({ ...draft, dueDate: !draft.dueDate })}
      />
      <SwitchRow
        label={t(texts.completed)}
        hint={t(texts.completedHint)}
        checked={draft.completedDone}
        disabled={disabled}
        onToggle={() => onChange({ ...draft, completedDone: !draft.completedDone })}
      />
      <FieldError>{errors.mapping}</FieldError>
    </div>
  );
}

type BlockProps = ColumnEditorProps & { none: SelectOption };

const isLabelUse = (value: string): value is LabelUse =>
  value === "" || value === "category" || taskPrioritySchema.safeParse(value).success;

function LabelRows(props: BlockProps) {
  const { texts, labelsTellPriority, schema, draft, errors, disabled, onChange, none } = props;
  const { t } = useTranslation();
  const uses = [
    none,
    ...(labelsTellPriority
      ? taskPrioritySchema.options.map((value) => ({ value, label: t(LABEL_PRIORITIES[value]) }))
      : []),
    { value: "category", label: t("Category") },
  ];
  return (
    <>
      <MapHead left={t(texts.label)} right={t("Used for")} />
      <MapRows items={schema.labels} getId={idOf}>
        {(label) => {
          const name = displayName(label);
          const use = draft.labels.get(label.id) ?? "";
          return (
            <MapRow label={name}>
              <AppSelect
                size="sm"
                aria-label={t(texts.labelUse, { name })}
                value={use}
                options={uses}
                disabled={disabled}
                onChange={(value) => isLabelUse(value) && onChange(setLabelUse(draft, label, value))}
              />
              {use === "category" && (
                <input
                  className="ui-input"
                  aria-label={t(texts.categoryName, { name })}
                  placeholder={t("Tarnivex category name")}
                  maxLength={CATEGORY_INPUT_MAX}
                  autoComplete="off"
                  value={draft.categoryNames.get(label.id) ?? ""}
                  disabled={disabled}
                  onChange={({ target }) =>
                    onChange({ ...draft, categoryNames: withEntry(draft.categoryNames, label.id, target.value) })
                  }
                />
              )}
            </MapRow>
          );
        }}
      </MapRows>
      {labelsTellPriority && <FieldError>{errors.priority}</FieldError>}
      <FieldError>{errors.category}</FieldError>
    </>
  );
}

function PriorityField({ schema, draft, errors, disabled, onChange, none }: BlockProps) {
  const { t } = useTranslation();
  const chosen = schema.priorityFields.find(({ id }) => id === draft.priorityFieldId);
  const levels = [
    none,
    ...taskPrioritySchema.options.map((value) => ({ value, label: t(TASK_PRIORITY_LABELS[value]) })),
  ];
  return (
    <>
      <MapHead left={t("Priority")} right={t("Used for")} />
      <MapRow label={t("Priority field")} hint={t("A single-select field on the project.")}>
        <AppSelect
          aria-label={t("Asana field that carries priority")}
          value={draft.priorityFieldId}
          options={[none, ...schema.priorityFields.map(({ id, name }) => ({ value: id, label: name }))]}
          disabled={disabled}
          onChange={(priorityFieldId) => onChange({ ...draft, priorityFieldId })}
        />
      </MapRow>
      {chosen && (
        <MapRows items={chosen.options} getId={idOf}>
          {(option) => {
            const name = displayName(option);
            return (
              <MapRow label={name}>
                <AppSelect
                  size="sm"
                  aria-label={t("Tarnivex priority for option {{name}}", { name })}
                  value={draft.levels.get(option.id) ?? ""}
                  options={levels}
                  disabled={disabled}
                  onChange={(value) =>
                    onChange({
                      ...draft,
                      levels: withEntry(
                        draft.levels,
                        option.id,
                        taskPrioritySchema.options.find((one) => one === value) ?? "",
                      ),
                    })
                  }
                />
              </MapRow>
            );
          }}
        </MapRows>
      )}
      <FieldError>{errors.priority}</FieldError>
    </>
  );
}
