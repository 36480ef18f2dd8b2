import { clamp } from "@shared/common/clamp";
import { type DragEvent, useEffect, useRef } from "react";
import { useTaskStoreActions } from "../../store/context";

/** Makes an entry draggable, and stores the dragged task's id in the store. */
export function useChipDrag(taskId: string) {
  const { setDragId } = useTaskStoreActions();
  const endDrag = useRef<() => void>(null);
  // An entry that is removed during its drag receives no "dragend" event.
  useEffect(() => () => endDrag.current?.(), []);

  function onDragStart({ currentTarget: chip, dataTransfer, clientX, clientY }: DragEvent<HTMLElement>) {
    endDrag.current?.();
    dataTransfer.effectAllowed = "move";
    dataTransfer.setData("text/plain", taskId);
    const { left, top, width, height } = chip.getBoundingClientRect();
    const preview = showPreview(chip, width);
    dataTransfer.setDragImage(preview, clamp(clientX - left, 0, width), clamp(clientY - top, 0, height));
    // Chromium cancels a drag if the page changes before the drag image has been created.
    const frame = requestAnimationFrame(() => setDragId(taskId));
    endDrag.current = () => {
      endDrag.current = null;
      cancelAnimationFrame(frame);
      preview.remove();
      setDragId(null);
    };
  }

  return { draggable: true, onDragStart, onDragEnd: () => endDrag.current?.() };
}

/** The browser's own image would show parts of the cell and be cut off. */
function showPreview(chip: HTMLElement, width: number): HTMLElement {
  const preview = document.createElement("div");
  preview.className = "cal-drag-preview";
  preview.style.width = `${width}px`;
  preview.inert = true;
  preview.append(chip.cloneNode(true));
  return document.body.appendChild(preview);
}
