import { msg } from "@shared/i18n/msg";
import type { SavedFilter } from "@shared/productivity/saved-filters";
import { useState } from "react";
import { useTranslation } from "../../../base/i18n";
import { useLifeContext } from "../../../data/life-context";
import { ConfirmDialog } from "../../../kit/dialog/confirm-dialog";
import { useConfirmedAction } from "../../../kit/dialog/use-confirmed-action";
import { AnchoredDialogPopover } from "../../../kit/floating/anchored-dialog-popover";
import { MenuSeparator } from "../../../kit/menus/menu-item";
import { useToast } from "../../../kit/toasts/toast-provider";
import { useWrite } from "../../../kit/use-write";
import { useTaskSearch, useTasks } from "../../store/context";
import { countActiveFilters, fromSavedFilterSpec, toSavedFilterSpec } from "../../store/filter-spec";
import { OptionAction, PanelButton } from "../option-rows";
import { PresetRow, SavePresetRow } from "./presets";
import { TasksFilterRows } from "./rows";
import { useSavedTaskFilters } from "./use-saved-task-filters";
import "./filters.css";

export function TasksBarFilter() {
  const { t } = useTranslation();
  const activeCount = countActiveFilters(useTasks());
  const presets = usePresets();
  const { subject: doomed, dialog } = presets.deletion;
  return (
    <>
      <AnchoredDialogPopover
        heading={t("Task filters")}
        variant="menu"
        panelWidth={280}
        estimatedHeight={360}
        renderTrigger={({ ref, toggle, triggerProps }) => (
          <PanelButton
            ref={ref}
            icon="filter"
            data-task-filter
            label={t("Filter")}
            aria-label={activeCount > 0 ? t("Filter, {{activeCount}} active", { activeCount }) : t("Filter")}
            onClick={toggle}
            {...triggerProps}
          >
            {activeCount > 0 && <span className="tasks-filter__count num"> {activeCount}</span>}
          </PanelButton>
        )}
      >
        {(close) => <TasksFilterPopover presets={presets} close={close} />}
      </AnchoredDialogPopover>
      <ConfirmDialog
        {...dialog}
        tone="danger"
        title={t("Delete filter preset?")}
        message={t("{{name}} will be removed from your saved presets. This can't be undone.", { name: doomed?.name })}
        confirmLabel={t("Delete preset")}
      />
    </>
  );
}

/** State that is kept while the panel is closed. */
function usePresets() {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { run } = useWrite();
  const store = useTasks();
  const saved = useSavedTaskFilters(useLifeContext().context);
  const [selectedId, setSelectedId] = useState<string | null>(null);
  const [name, setName] = useState("");
  const [isSaving, setSaving] = useState(false);

  const deletion = useConfirmedAction({
    async run(preset: SavedFilter) {
      await saved.remove(preset.id);
      toast.success(t("Filter preset deleted"));
    },
    failureMessage: "Could not delete filter preset",
    onFailure: toast.error,
  });

  function apply(preset: SavedFilter) {
    const filters = fromSavedFilterSpec(preset.spec);
    store.setSearch(filters.search);
    store.setFilterCat(filters.filterCat);
    store.setFilterPriority(filters.filterPriority);
    store.setFilterTags([]);
    store.setFilterProjectId(filters.filterProjectId);
    setSelectedId(preset.id);
  }

  async function save(spec: SavedFilter["spec"]) {
    setSaving(true);
    await run(() => saved.save(name.trim(), spec), {
      failed: msg("Could not save filter preset"),
      typed: name,
      done: msg("Filter preset saved"),
      onDone: () => setName((typed) => (typed === name ? "" : typed)),
    });
    setSaving(false);
  }

  return { list: saved.filters, selectedId, apply, deletion, name, setName, isSaving, save };
}

function TasksFilterPopover({ presets, close }: { presets: ReturnType<typeof usePresets>; close: () => void }) {
  const { t } = useTranslation();
  const store = useTasks();
  const { filterCat, filterPriority, filterProjectId } = store;
  const { search } = useTaskSearch();
  const spec = toSavedFilterSpec({ search, filterCat, filterPriority, filterProjectId });
  const canSavePreset = Object.keys(spec).length > 0;
  return (
    <>
      {presets.list.length > 0 && (
        <>
          <fieldset className="tasks-filter__group">
            <legend className="ui-menu__head">{t("Saved presets")}</legend>
            {presets.list.map((preset) => (
              <PresetRow
                key={preset.id}
                preset={preset}
                selected={preset.id === presets.selectedId}
                onApply={() => presets.apply(preset)}
                onRequestDelete={() => {
                  close();
                  presets.deletion.ask(preset);
                }}
              />
            ))}
          </fieldset>
          <MenuSeparator />
        </>
      )}
      <TasksFilterRows />
      {canSavePreset && (
        <>
          <MenuSeparator />
          <SavePresetRow
            name={presets.name}
            isSaving={presets.isSaving}
            onNameChange={presets.setName}
            onSave={() => void presets.save(spec)}
          />
        </>
      )}
      {(canSavePreset || countActiveFilters(store) > 0) && (
        <>
          <MenuSeparator />
          <OptionAction
            icon="x"
            onClick={() => {
              store.clearFilters();
              store.setSearch("");
              // Close the panel, because the focused row disappears with the filters.
              close();
            }}
          >
            {t("Clear filters")}
          </OptionAction>
        </>
      )}
    </>
  );
}
