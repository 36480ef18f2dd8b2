import type { Task } from "@shared/productivity/tasks";
import { Fragment, useMemo, useRef, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { ListSearchField } from "../../kit/fields/list-search-field";
import { MenuItem } from "../../kit/menus/menu-item";
import { RdMenuPanel } from "../../kit/menus/rd-menu-panel";
import { useRdMenu } from "../../kit/menus/use-rd-menu";
import { RdIcon } from "../../kit/rd-icon";
import { useRowWindow, VIRTUALIZE_THRESHOLD } from "../../kit/rows/use-row-window";
import type { Write } from "../../kit/use-write";
import { useTasks } from "../../tasks/store/context";
import { useProjectScreen } from "../detail/context";
import { dependencyCandidates } from "./rules";

const MENU_WIDTH = 300;
const ROWS_IN_SIGHT = 12;

interface AddDependencyMenuProps {
  taskId: string;
  write: Write;
}

export function AddDependencyMenu({ taskId, write }: AddDependencyMenuProps) {
  const { t } = useTranslation();
  const { deps } = useProjectScreen();
  const { tasks } = useTasks();
  const menu = useRdMenu();
  const [query, setQuery] = useState("");
  const { blockedBy, blocks } = useMemo(
    () => dependencyCandidates(taskId, menu.mounted ? tasks : [], deps.edges, query),
    [taskId, menu.mounted, tasks, deps.edges, query],
  );
  function add(successorId: string, predecessorId: string) {
    menu.close();
    setQuery("");
    void write(() => deps.add(successorId, predecessorId));
  }
  return (
    <div ref={menu.rootRef} className="dep-add">
      <Button {...menu.triggerProps} variant="ghost" size="sm">
        <RdIcon name="plus" size="sm" />
        {t("Add")}
      </Button>
      <RdMenuPanel
        menu={menu}
        label={t("Add dependency")}
        width={MENU_WIDTH}
        head={
          <div data-rd-menu-autofocus>
            <ListSearchField
              size="sm"
              aria-label={t("Search tasks")}
              placeholder={t("Search tasks")}
              value={query}
              onChange={setQuery}
            />
            {blockedBy.length + blocks.length === 0 && (
              <p className="ui-menu__note" role="status">
                {query.trim() ? t("No matching tasks") : t("No open tasks to link")}
              </p>
            )}
          </div>
        }
      >
        {blockedBy.length > 0 && (
          <CandidateGroup label={t("Blocked by")} tasks={blockedBy} onPick={(id) => add(taskId, id)} />
        )}
        {blocks.length > 0 && <CandidateGroup label={t("Blocks")} tasks={blocks} onPick={(id) => add(id, taskId)} />}
      </RdMenuPanel>
    </div>
  );
}

interface CandidateGroupProps {
  label: string;
  tasks: readonly Task[];
  onPick: (taskId: string) => void;
}

function CandidateGroup({ label, tasks, onPick }: CandidateGroupProps) {
  const listRef = useRef<HTMLDivElement>(null);
  const [focusedId, setFocusedId] = useState<string | null>(null);
  const ids = useMemo(() => tasks.map(({ id }) => id), [tasks]);
  const rows = useRowWindow(listRef, {
    ids,
    enabled: ids.length > VIRTUALIZE_THRESHOLD,
    initialRows: ROWS_IN_SIGHT,
    keptIds: [focusedId],
  });
  return (
    <>
      <div className="ui-menu__head" aria-hidden="true">
        {label}
      </div>
      {/* biome-ignore lint/a11y/useSemanticElements: a menu can't contain a fieldset */}
      <div ref={listRef} role="group" aria-label={label}>
        {rows.map(({ index, gap }) => {
          const task = tasks[index];
          return (
            task && (
              <Fragment key={task.id}>
                {gap > 0 && <div style={{ height: gap, overflowAnchor: "none" }} aria-hidden="true" />}
                <MenuItem data-index={index} onFocus={() => setFocusedId(task.id)} onClick={() => onPick(task.id)}>
                  {task.title}
                </MenuItem>
              </Fragment>
            )
          );
        })}
      </div>
    </>
  );
}
