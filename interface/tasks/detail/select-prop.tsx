import type { ComponentProps } from "react";
import { RdPropSelect } from "../../kit/rows/rd-prop-select";
import { EditableProp } from "./editable-prop";
import { useTaskPanel } from "./panel-context";

type Action = { label: string; onSelect: () => void };

type SelectPropProps<Value extends string> = Omit<
  ComponentProps<typeof RdPropSelect<Value>>,
  "actions" | "disabled"
> & {
  /** Shown below the options. */
  actions?: readonly (Action | false)[];
};

/** A property whose value is selected from a menu. */
export function SelectProp<Value extends string>({ actions = [], ...select }: SelectPropProps<Value>) {
  const { canEdit } = useTaskPanel();
  return (
    <EditableProp label={select.label} isSet={select.options.some(({ value }) => value === select.value)}>
      <RdPropSelect
        {...select}
        disabled={!canEdit}
        actions={actions.flatMap((action) => (action ? { id: action.label, ...action } : []))}
      />
    </EditableProp>
  );
}
