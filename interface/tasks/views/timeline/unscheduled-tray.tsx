import type { Task } from "@shared/productivity/tasks";
import { memo, useDeferredValue, useState } from "react";
import { useTranslation } from "../../../base/i18n";
import { Chip } from "../../../kit/chip";

/** More than fit into the tray. Scrolling loads the next ones. */
const CHIPS_AT_A_TIME = 120;
/** These are drawn together with the chart, the others when there is time. */
const FIRST_CHIPS = 24;

interface UnscheduledTrayProps {
  tasks: readonly Task[];
  readOnly: boolean;
  canDrag: (task: Task) => boolean;
  /** Called with null when the drag ends. */
  onDrag: (taskId: string | null) => void;
  onOpen: (taskId: string) => void;
}

export const UnscheduledTray = memo(function UnscheduledTray({
  tasks,
  readOnly,
  canDrag,
  onDrag,
  onOpen,
}: UnscheduledTrayProps) {
  const { t } = useTranslation();
  const [count, setCount] = useState(CHIPS_AT_A_TIME);
  const drawn = useDeferredValue(count, FIRST_CHIPS);
  return (
    <section className="pj-tl__tray" aria-label={t("Unscheduled")}>
      <span className="pj-tl__caption">{t("Unscheduled")}</span>
      <div
        className="pj-tl__chips"
        onScroll={({ currentTarget: { scrollTop, scrollHeight, clientHeight } }) => {
          if (count < tasks.length && scrollHeight - scrollTop < 2 * clientHeight) {
            setCount(count + CHIPS_AT_A_TIME);
          }
        }}
      >
        {tasks.slice(0, drawn).map((task) => (
          <Chip
            key={task.id}
            as="button"
            variant="filter"
            className="is-unset"
            disabled={readOnly}
            draggable={canDrag(task)}
            data-opens={task.id}
            title={canDrag(task) ? t("Drag onto the chart to set dates") : undefined}
            onDragStart={(event) => {
              event.dataTransfer.setData("text/plain", task.id);
              event.dataTransfer.effectAllowed = "move";
              onDrag(task.id);
            }}
            onDragEnd={() => onDrag(null)}
            onClick={() => onOpen(task.id)}
          >
            <span className="clip">{task.title}</span>
          </Chip>
        ))}
      </div>
    </section>
  );
});
