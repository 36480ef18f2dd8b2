import type { TaskDependency } from "@shared/productivity/task-dependencies";
import { useTranslation } from "../../base/i18n";
import { FormAlert } from "../../kit/fields/form-alert";
import { IconButton } from "../../kit/icon-button";
import { useWrite, type Write } from "../../kit/use-write";
import { useTaskPanel } from "../../tasks/detail/panel-context";
import { TaskSection } from "../../tasks/form/section";
import { useTaskStoreActions } from "../../tasks/store/context";
import { isPersistedTaskId } from "../../tasks/store/task-ids";
import { useProjectScreen } from "../detail/context";
import { AddDependencyMenu } from "./add-menu";
import type { LinkEnd } from "./rules";
import { isPendingLink } from "./use-dependencies";
import "./section.css";

/** The dependencies of a task, in its panel. */
export function ProjectDependenciesSection() {
  const { t } = useTranslation();
  const { deps, caps } = useProjectScreen();
  const { id } = useTaskPanel().task;
  const { run, error } = useWrite(id);
  const blockedBy = deps.edges.filter(({ successorId }) => successorId === id);
  const blocking = deps.edges.filter(({ predecessorId }) => predecessorId === id);
  if (caps.readOnly && blockedBy.length + blocking.length === 0) {
    return null;
  }
  return (
    <TaskSection
      title={t("Dependencies")}
      action={!caps.readOnly && isPersistedTaskId(id) && <AddDependencyMenu taskId={id} write={run} />}
    >
      <FormAlert variant="error" message={error} />
      <DepGroup label={t("Blocked by")} edges={blockedBy} field="predecessorId" write={run} />
      <DepGroup label={t("Blocking")} edges={blocking} field="successorId" write={run} />
    </TaskSection>
  );
}

interface DepGroupProps {
  label: string;
  edges: readonly TaskDependency[];
  /** Which end of the link the other task is at. */
  field: LinkEnd;
  write: Write;
}

function DepGroup({ label, edges, field, write }: DepGroupProps) {
  const { t } = useTranslation();
  const { deps, caps } = useProjectScreen();
  const { openTask } = useTaskStoreActions();
  const row = (edge: TaskDependency) => {
    const other = deps.tasksById.get(edge[field]);
    const title = other?.title ?? t("Task");
    return (
      <li key={edge[field]}>
        <button type="button" className="clip" disabled={!other} onClick={() => openTask(edge[field])}>
          {title}
        </button>
        {!caps.readOnly && (
          <IconButton
            icon="x"
            label={t("Remove dependency on {{title}}", { title })}
            title={t("Remove dependency")}
            disabled={isPendingLink(edge)}
            onClick={() => void write(() => deps.remove(edge))}
          />
        )}
      </li>
    );
  };
  return (
    edges.length > 0 && (
      <div className="dep-group">
        <span aria-hidden="true">{label}</span>
        <ul aria-label={label}>{edges.map(row)}</ul>
      </div>
    )
  );
}
