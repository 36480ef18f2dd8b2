import type { ComponentProps } from "react";
import { FormField } from "../fields/form-field";
import type { LinkFieldState } from "./use-link-field";

interface LinkFieldProps extends Pick<ComponentProps<"input">, "ref" | "placeholder" | "title" | "autoFocus"> {
  label: string;
  field: LinkFieldState;
}

/** Not an input of type "url": the browser would reject links without "https://". */
export const LinkField = ({ label, field, ...input }: LinkFieldProps) => (
  <FormField label={label} error={field.error ?? undefined} hint={field.hint ?? undefined}>
    <input
      {...input}
      className="ui-input"
      inputMode="url"
      autoComplete="off"
      spellCheck={false}
      disabled={field.atLimit}
      value={field.value}
      onChange={(event) => field.setValue(event.target.value)}
      onBlur={field.onBlur}
    />
  </FormField>
);
