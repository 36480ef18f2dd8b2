import { msg } from "@shared/i18n/msg";
import { type ReactNode, useState } from "react";
import { translateLabels, useTranslation } from "../../base/i18n";
import { lazyModule, useLazyModule } from "../../base/lazy-module";
import { SettingsSwitch } from "../../kit/fields/switch";
import { AnchoredDialogPopover } from "../../kit/floating/anchored-dialog-popover";
import { MenuSeparator } from "../../kit/menus/menu-item";
import type { TaskView } from "../model/constants";
import { useTasks } from "../store/context";
import { useTasksViewDensity } from "./density";
import { OptionAction, OptionRow, OptionSelect, PanelButton } from "./option-rows";

const SORT_OPTIONS = [
  { value: "priority", label: msg("Priority") },
  { value: "due", label: msg("Due date") },
  { value: "title", label: msg("Title") },
  { value: "status", label: msg("Status") },
  { value: "order", label: msg("Manual order") },
] as const;

const GROUP_OPTIONS = [
  { value: "date", label: msg("Date") },
  { value: "status", label: msg("Status") },
  { value: "priority", label: msg("Priority") },
  { value: "category", label: msg("Category") },
  { value: "assignee", label: msg("Assignee") },
  { value: "none", label: msg("None") },
] as const;

const hasGroups = (view: TaskView) => view === "list" || view === "board";
const showTasksDensityControl = (view: TaskView) => hasGroups(view) || view === "table";

const importDialog = lazyModule(async () => (await import("../calendar-import/modal")).CalendarImportModal);

interface TasksDisplayMenuProps {
  leadingRows?: ReactNode;
  /** Set while the page doesn't show the store's tasks. */
  withoutTaskRows?: boolean;
}

export function TasksDisplayMenu({ leadingRows, withoutTaskRows = false }: TasksDisplayMenuProps) {
  const { t } = useTranslation();
  const [importing, setImporting] = useState<"open" | "closing" | null>(null);
  const ImportModal = useLazyModule(importDialog, importing !== null);
  return (
    <>
      <AnchoredDialogPopover
        heading={t("Display options")}
        variant="menu"
        align="end"
        panelWidth={280}
        estimatedHeight={260}
        renderTrigger={({ ref, toggle, triggerProps }) => (
          <PanelButton ref={ref} icon="sliders" label={t("Display")} onClick={toggle} {...triggerProps} />
        )}
      >
        {(close) => (
          <>
            {leadingRows}
            {!withoutTaskRows && <DisplayRows close={close} onImport={() => setImporting("open")} />}
          </>
        )}
      </AnchoredDialogPopover>
      {importing && ImportModal && (
        <ImportModal
          open={importing === "open"}
          onClose={() => setImporting("closing")}
          onExited={() => setImporting(null)}
        />
      )}
    </>
  );
}

function DisplayRows({ close, onImport }: { close: () => void; onImport: () => void }) {
  const { t } = useTranslation();
  const store = useTasks();
  const { density, setTasksViewDensity } = useTasksViewDensity();
  const groupOptions = GROUP_OPTIONS.filter(({ value }) => store.showAssignee || value !== "assignee");
  return (
    <>
      {hasGroups(store.view) && (
        <>
          <OptionRow label={t("Grouping")}>
            <OptionSelect
              name={t("Group tasks by")}
              value={store.groupBy}
              options={translateLabels(groupOptions, t)}
              onChange={store.setGroupBy}
            />
          </OptionRow>
          <OptionRow label={t("Ordering")}>
            <OptionSelect
              name={t("Order tasks by")}
              value={store.groupSortKey}
              options={translateLabels(SORT_OPTIONS, t)}
              onChange={store.selectSortKey}
            />
          </OptionRow>
        </>
      )}
      {showTasksDensityControl(store.view) && (
        <DisplaySwitch
          label={t("Compact rows")}
          on={density === "compact"}
          onToggle={() => setTasksViewDensity(density === "compact" ? "comfortable" : "compact")}
        />
      )}
      <DisplaySwitch
        label={t("Show completed")}
        on={store.includeCompleted}
        onToggle={() => store.setIncludeCompleted(!store.includeCompleted)}
      />
      <MenuSeparator />
      <OptionAction
        icon="tag"
        onClick={() => {
          close();
          store.setCategoriesOpen(true);
        }}
      >
        {t("Manage categories")}
      </OptionAction>
      {store.scopeMeta.canCreate && (
        <OptionAction
          icon="calendar"
          onClick={() => {
            close();
            onImport();
          }}
        >
          {t("Import calendar")}
        </OptionAction>
      )}
    </>
  );
}

export const DisplaySwitch = ({ label, on, onToggle }: { label: string; on: boolean; onToggle: () => void }) => (
  <OptionRow label={label}>
    <SettingsSwitch checked={on} ariaLabel={label} onToggle={onToggle} />
  </OptionRow>
);
