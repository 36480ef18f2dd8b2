import { useRef } from "react";
import { useTranslation } from "../../base/i18n";
import { MenuItem } from "../../kit/menus/menu-item";
import { RdMenuPanel } from "../../kit/menus/rd-menu-panel";
import { useRdMenu } from "../../kit/menus/use-rd-menu";
import { RdIcon } from "../../kit/rd-icon";
import { useTaskPanel } from "../detail/panel-context";
import { resolveTaskDetailAddLinkKinds, type TaskLinkKind, taskLinkKindsIn } from "./kinds";
import { TaskDetailSlackLinks } from "./slack-links";
import "../../kit/rows/rd-prop-select.css";
import "./link-sections.css";

/** All links of the open task. */
export function TaskDetailLinkSections() {
  const { task, teamId, canEdit } = useTaskPanel();
  const inTeam = teamId !== null;
  const sections = useRef(new Map<string, { startAdding: () => void } | null>()).current;
  return (
    // If a dialog was opened by a control that has disappeared, the focus returns to this element.
    <div>
      {taskLinkKindsIn(inTeam).map(({ id, Section }) => (
        <Section key={id} ref={(section) => void sections.set(id, section)} />
      ))}
      <TaskDetailAddLinkMenu
        kinds={resolveTaskDetailAddLinkKinds(task, canEdit, inTeam)}
        onPick={({ id }) => sections.get(id)?.startAdding()}
      />
      {inTeam && <TaskDetailSlackLinks task={task} />}
    </div>
  );
}

interface AddLinkMenuProps {
  kinds: readonly TaskLinkKind[];
  onPick: (kind: TaskLinkKind) => void;
}

function TaskDetailAddLinkMenu({ kinds, onPick }: AddLinkMenuProps) {
  const { t } = useTranslation();
  const menu = useRdMenu();
  return (
    kinds.length > 0 && (
      <div className="task-links__add" ref={menu.rootRef}>
        <button {...menu.triggerProps} type="button" className="rd-prop__value is-unset">
          <RdIcon name="plus" size="sm" />
          {t("Add link")}
        </button>
        <RdMenuPanel menu={menu} label={t("Add link")}>
          {kinds.map((kind) => (
            <MenuItem
              key={kind.id}
              icon={<span className="task-links__kind-icon">{kind.icon}</span>}
              onClick={menu.closeAnd(() => onPick(kind))}
            >
              {t(kind.label)}
            </MenuItem>
          ))}
        </RdMenuPanel>
      </div>
    )
  );
}
