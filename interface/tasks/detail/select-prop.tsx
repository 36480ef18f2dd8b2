import type { ComponentProps } from "react";
import { RdPropSelect } from "../../kit";
import { TaskDetailPropRow } from "../form/prop-row";
import { useTaskPanel } from "./panel-context";

type SelectPropProps<Value extends string> = Omit<
  ComponentProps<typeof RdPropSelect<Value>>,
  "actions" | "disabled"
> & {
  /** Below the options. */
  action?: false | { label: string; onSelect: () => void };
};

/** A property of the open task that is chosen from a menu. */
export function SelectProp<Value extends string>({ action, ...select }: SelectPropProps<Value>) {
  const { canEdit } = useTaskPanel();
  return (
    <TaskDetailPropRow label={select.label}>
      <RdPropSelect {...select} disabled={!canEdit} actions={action ? [{ id: "action", ...action }] : []} />
    </TaskDetailPropRow>
  );
}
