import { Fragment, type ReactNode, useRef } from "react";
import { classNames } from "../class-names";
import { resolveDropSlotInsertIndex } from "./drop-target";
import { SortableGripHandle } from "./sortable-grip-handle";
import { useMoveByKey } from "./use-move-by-key";
import { type SortableDragOptions, useSortableGripListDrag } from "./use-sortable-grip-list-drag";
import "./sortable-grip-list.css";

interface SortableGripListProps<Item> extends SortableDragOptions<Item> {
  canDrag?: (item: Item) => boolean;
  /** The handle goes where the row wants it; without it the row is still dragged. */
  renderItem: (item: Item, index: number, handle: ReactNode) => ReactNode;
  /** Rows that their owner shows as having just arrived. */
  settlingIds?: readonly string[];
  className?: string;
  itemClassName?: string;
}

const CLASS = "sortable-grip-list";

/** A list whose rows are put in order by dragging them or with the arrow keys. Their owner applies each move. */
export function SortableGripList<Item>(props: SortableGripListProps<Item>) {
  const { getId, canDrag = () => true, renderItem, reorderEnabled = true, settlingIds = [] } = props;
  const listRef = useRef<HTMLUListElement>(null);
  const { drag, shown, gesture } = useSortableGripListDrag(listRef, props);
  const moveByKey = useMoveByKey(listRef, props);

  const from = shown.findIndex((item) => getId(item) === gesture?.draggingId);
  const slotIndex = gesture?.target ? resolveDropSlotInsertIndex(from, gesture.target.toIndex) : null;
  const slot = slotIndex !== null && gesture && <SortableDropSlot height={gesture.gapHeight} />;

  return (
    <ul
      ref={listRef}
      className={classNames(CLASS, gesture && `${CLASS}--dragging`, slot && `${CLASS}--slot-active`, props.className)}
      onDropCapture={(event) => {
        if (drag.isAimed(event.nativeEvent)) {
          event.preventDefault();
          event.stopPropagation();
          void drag.drop();
        }
      }}
    >
      {shown.map((item, index) => {
        const id = getId(item);
        const draggable = canDrag(item);
        return (
          <Fragment key={id}>
            {slotIndex === index && slot}
            <li
              data-sortable-id={id}
              className={classNames(
                `${CLASS}__item`,
                gesture?.block.includes(id) && `${CLASS}__item--dragging`,
                settlingIds.includes(id) && `${CLASS}__item--settle`,
                props.itemClassName,
              )}
              draggable={draggable}
              onDragStart={(event) => {
                // Not from a dialog that the row has opened.
                if (event.target instanceof Node && event.currentTarget.contains(event.target)) {
                  event.stopPropagation();
                  drag.start(event.nativeEvent, event.currentTarget, draggable ? id : null);
                }
              }}
              onDragEnd={drag.cancel}
              onDrop={(event) => {
                if (drag.isActive()) {
                  event.preventDefault();
                  event.stopPropagation();
                  drag.cancel();
                }
              }}
            >
              {renderItem(
                item,
                index,
                draggable && reorderEnabled && <SortableGripHandle onMove={(step) => moveByKey(id, step)} />,
              )}
            </li>
          </Fragment>
        );
      })}
      {slotIndex === shown.length && slot}
    </ul>
  );
}

const SortableDropSlot = ({ height }: { height: number }) =>
  height > 0 && <li className={`${CLASS}__drop-slot`} style={{ height }} aria-hidden="true" />;
