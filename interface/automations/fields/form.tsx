import type { AutomationVariable } from "@shared/company/automations/availability";
import { Fragment, type ReactNode } from "react";
import { t } from "../../base/i18n";
import { withConfigKey } from "../model/draft";
import type { AutomationBuilderOptions } from "../model/options";

export interface FormContext {
  options: AutomationBuilderOptions;
  variables: readonly AutomationVariable[];
}

interface FormProps<Config> extends FormContext {
  config: Config;
  onChange: (config: Config) => void;
}

/** Renders one setting. It is called as a function, not as a component, so it can't use hooks. */
export type Editor<Value> = (
  props: FormContext & { label: string; value: Value | undefined; onChange: (value: Value | undefined) => void },
) => ReactNode;

export type FormRow<Config> = (form: FormProps<Config>) => ReactNode;

/** The settings of each kind of trigger or step. */
export type Forms<Configs> = { readonly [Kind in keyof Configs]: readonly FormRow<Configs[Kind]>[] };

/** For required texts: an empty one is stored, so that the validation reports it. Optional ones are removed. */
export const KEEP_EMPTY = { keepEmpty: true };

export const field =
  <Config, Key extends keyof Config>(
    key: Key,
    label: string,
    editor: Editor<NoInfer<NonNullable<Config[Key]>>>,
    { keepEmpty } = { keepEmpty: false },
  ): FormRow<Config> =>
  ({ config, onChange, ...context }) =>
    editor({
      ...context,
      label: t(label, { context: "field" }),
      value: config[key] ?? undefined,
      onChange: (value) => onChange(withConfigKey(config, key, value, keepEmpty)),
    });

export const SettingsForm = <Config,>({ rows, ...form }: FormProps<Config> & { rows: readonly FormRow<Config>[] }) => (
  <div className="step-settings">
    {rows.map((row, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the rows have no ids and never move
      <Fragment key={index}>{row(form)}</Fragment>
    ))}
  </div>
);
