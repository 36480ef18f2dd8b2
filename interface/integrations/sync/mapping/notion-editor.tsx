import type { NotionDataSourceSchema, NotionSchemaProperty } from "@shared/integrations/work-tools/notion";
import { type ReactNode, useId } from "react";
import { useTranslation } from "../../../base/i18n";
import { FieldError } from "../../../kit/fields/field-error";
import { AppSelect } from "../../../kit/menus/app-select";
import type { EditorProps } from "./draft";
import {
  assignOption,
  findProperty,
  groupsOf,
  NOTION_FIELD_KEYS,
  NOTION_FIELDS,
  type NotionField,
  type NotionMappingDraft,
  OPTION_GROUPS,
  type OptionField,
  pickable,
  propertyOf,
  setProperty,
  whyNoInProgress,
  whyUnavailable,
} from "./notion-draft";
import { MapHead, MapNote, MapRow, MapRows } from "./rows";

type NotionEditorProps = EditorProps<NotionDataSourceSchema, NotionMappingDraft>;

export function NotionMappingEditor(props: NotionEditorProps) {
  const { schema, draft, errors } = props;
  const { t } = useTranslation();
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset has a layout of its own
    <div role="group" aria-label={t("Property mapping")}>
      <MapHead left={t("Tarnivex field")} right={t("Notion property")} />
      {NOTION_FIELD_KEYS.map((field) => (
        <FieldRow key={field} {...props} field={field}>
          {field === "done" && draft.done?.kind === "checkbox" && (
            <InProgressRow reason={whyNoInProgress(draft, undefined)} />
          )}
          {(field === "priority" || (field === "done" && draft.done?.kind !== "checkbox")) && (
            <OptionRows {...props} field={field} property={findProperty(schema, propertyOf(draft, field))} />
          )}
        </FieldRow>
      ))}
      <FieldError>{errors.mapping}</FieldError>
    </div>
  );
}

interface FieldRowProps extends NotionEditorProps {
  field: NotionField;
  /** Shown below the row. */
  children: ReactNode;
}

function FieldRow({ field, schema, draft, errors, disabled, onChange, children }: FieldRowProps) {
  const { t } = useTranslation();
  const noteId = useId();
  const label = t(NOTION_FIELDS[field].label);
  const isRequired = field === "title";
  const reason = whyUnavailable(schema, draft, field);
  const error = errors[field];
  const options = pickable(schema, draft, field).map((name) => ({ value: name, label: name }));
  return (
    <>
      <MapRow label={label} hint={t(NOTION_FIELDS[field].hint)} isOff={reason !== null}>
        <AppSelect
          aria-label={t("Notion property for {{field}}", { field: label })}
          aria-describedby={reason || error ? noteId : undefined}
          aria-invalid={error !== undefined}
          value={propertyOf(draft, field) ?? ""}
          options={isRequired ? options : [{ value: "", label: t("Not synced") }, ...options]}
          placeholder={isRequired ? t("Choose a property") : t("Not synced")}
          disabled={disabled || reason !== null}
          onChange={(name) => onChange(setProperty(draft, schema, field, name || null))}
        />
        <MapNote id={noteId}>{reason}</MapNote>
        <FieldError id={reason ? undefined : noteId}>{error}</FieldError>
      </MapRow>
      {children}
    </>
  );
}

interface OptionRowsProps extends NotionEditorProps {
  field: OptionField;
  property: NotionSchemaProperty | undefined;
}

const nameOf = (option: string) => option;

function OptionRows({ field, property, draft, disabled, onChange }: OptionRowsProps) {
  const { t } = useTranslation();
  if (!property) {
    return null;
  }
  if (property.options.length === 0) {
    return <MapNote>{t("This property has no options yet.")}</MapNote>;
  }
  const reason = field === "done" ? whyNoInProgress(draft, property) : null;
  const { groups, labels } = OPTION_GROUPS[field];
  const groupLabels = new Map<string, string>(Object.entries(labels));
  const choices = [
    { value: "", label: t("Leave out") },
    ...groups
      .filter((group) => group !== "inprogress" || !reason)
      .map((group) => ({ value: group, label: t(groupLabels.get(group) ?? group) })),
  ];
  const groupOf = groupsOf(draft, field);
  return (
    <div className="map-rows--nested">
      <MapRows items={property.options} getId={nameOf} label={t("Options of {{name}}", { name: property.name })}>
        {(option) => (
          <MapRow label={option}>
            <AppSelect
              size="sm"
              aria-label={t("Tarnivex value for {{option}}", { option })}
              value={groupOf.get(option) ?? ""}
              options={choices}
              disabled={disabled}
              onChange={(group) => onChange(assignOption(draft, field, option, group || null))}
            />
          </MapRow>
        )}
      </MapRows>
      <InProgressRow reason={reason} />
    </div>
  );
}

/** Says why imported tasks can't be "in progress". */
function InProgressRow({ reason }: { reason: string | null }) {
  const { t } = useTranslation();
  const noteId = useId();
  return (
    reason && (
      <MapRow label={t("In progress")} isOff>
        <AppSelect
          size="sm"
          aria-label={t("Tarnivex value for {{option}}", { option: t("In progress") })}
          aria-describedby={noteId}
          value=""
          options={[{ value: "", label: t("Not synced") }]}
          disabled
          onChange={() => {}}
        />
        <MapNote id={noteId}>{reason}</MapNote>
      </MapRow>
    )
  );
}
