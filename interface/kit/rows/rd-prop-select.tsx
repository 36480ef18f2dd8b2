import type { ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import { inSentence } from "../../base/in-sentence";
import { classNames } from "../class-names";
import { PickMenu } from "../menus/pick-menu";
import { RdIcon } from "../rd-icon";
import "./rd-prop-select.css";

interface PropOption<Value extends string> {
  value: Value;
  label: string;
  /** See `PickOption`. */
  alias?: string;
  leading?: ReactNode;
}

interface RdPropSelectProps<Value extends string> {
  label: string;
  /** If no option matches, the property is shown as unset. */
  value: string | null | undefined;
  options: readonly PropOption<Value>[];
  /** Also called for the value that is already selected. */
  onChange: (value: Value) => void;
  onOpen?: () => void;
  unsetLabel?: string;
  disabled?: boolean;
  align?: "start" | "end";
  searchable?: boolean;
  actions?: readonly { id: string; label: string; onSelect: () => void }[];
}

/** A property in a detail pane. Its value is a button that opens a menu to change it. */
export function RdPropSelect<Value extends string>({
  label,
  value,
  options,
  onChange,
  unsetLabel,
  searchable = false,
  actions,
  ...menu
}: RdPropSelectProps<Value>) {
  const { t } = useTranslation();
  const selected = options.find((option) => option.value === value);
  const text = selected?.label ?? unsetLabel ?? t("Add {{field}}", { field: inSentence(label) });
  return (
    <PickMenu
      {...menu}
      searchable={searchable}
      label={label}
      buttonLabel={`${label}: ${text}`}
      className={classNames("rd-prop__value", !selected && "is-unset")}
      groups={() => [{ id: label, options: options.map(({ leading, ...option }) => ({ ...option, icon: leading })) }]}
      isChosen={(option) => option === selected?.value}
      onPick={onChange}
      commands={actions}
    >
      {selected ? selected.leading : <RdIcon name="plus" size="sm" />}
      <span className="clip">{text}</span>
    </PickMenu>
  );
}
