import type { FormFieldErrors } from "@shared/errors/form-errors";
import type { ComponentType, ReactNode } from "react";
import type { z } from "zod";
import { t } from "../../../base/i18n";

/** Translated errors for the rows of an editor. General errors are stored under "mapping". */
export type MappingErrors = Readonly<Partial<Record<string, string>>>;

export interface EditorProps<Schema, Draft> {
  /** Describes what has to be mapped. */
  schema: Schema;
  draft: Draft;
  errors: MappingErrors;
  disabled: boolean;
  onChange: (draft: Draft) => void;
}

/** The functions that edit one tool's mapping. */
export interface MappingModel<Schema, Mapping, Draft> {
  record: z.ZodType<Mapping>;
  toDraft: (mapping: Mapping | null, schema: Schema) => Draft;
  toMapping: (draft: Draft, schema: Schema) => Mapping;
  validate: (draft: Draft) => MappingErrors;
  /** The names of the rows that can show an error. */
  rowsOf: (schema: Schema) => readonly string[];
  Editor: ComponentType<EditorProps<Schema, Draft>>;
}

/** A mapping that is being edited. Hides the tool's own types. */
export interface MappingDraft {
  /** If the result is empty, the mapping can be saved. */
  validate: () => MappingErrors;
  /** Assigns the service's errors to the editor's rows. */
  place: (refusal: FormFieldErrors) => MappingErrors;
  toMapping: () => unknown;
  render: (props: { errors: MappingErrors; disabled: boolean; onChange: (draft: MappingDraft) => void }) => ReactNode;
}

export function editMapping<Schema, Mapping, Draft>(
  model: MappingModel<Schema, Mapping, Draft>,
  schema: Schema,
  draft: Draft,
): MappingDraft {
  const { Editor } = model;
  const toMapping = () => model.toMapping(draft, schema);

  /** Keeps the first message of each row. */
  function place(messages: readonly (readonly [row: string | undefined, message: string])[]): MappingErrors {
    const rows = model.rowsOf(schema);
    return Object.fromEntries(
      messages.map(([row, message]) => [row && rows.includes(row) ? row : "mapping", message] as const).reverse(),
    );
  }

  return {
    validate() {
      const errors = model.validate(draft);
      if (Object.keys(errors).length > 0) {
        return errors;
      }
      // The editor may allow more entries than can be stored.
      const { error } = model.record.safeParse(toMapping());
      return place(error?.issues.map((issue) => [issue.path[0]?.toString(), wordIssue(issue)]) ?? []);
    },
    place: (refusal) =>
      place(Object.entries(refusal).map(([path, message]) => [/^mapping\.([^.[]+)/.exec(path)?.[1], message] as const)),
    toMapping,
    render: ({ onChange, ...props }) => (
      <Editor
        {...props}
        schema={schema}
        draft={draft}
        onChange={(next) => onChange(editMapping(model, schema, next))}
      />
    ),
  };
}

function wordIssue(issue: z.core.$ZodIssue): string {
  if (issue.code === "too_big" && issue.origin === "array") {
    return t("A group can hold up to {{max}} options.", { max: Number(issue.maximum) });
  }
  return issue.code === "custom" || issue.code === "invalid_key"
    ? t(issue.message)
    : t("Part of this mapping can't be stored. Leave out what has a very long name.");
}
