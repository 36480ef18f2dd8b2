import { clamp } from "@shared/common/clamp";
import { type DragEvent, useEffect, useRef } from "react";
import { useTaskStoreActions } from "../../store/context";

/** Makes a chip draggable, and tells the store which task is on its way. */
export function useChipDrag(taskId: string) {
  const { setDragId } = useTaskStoreActions();
  const endDrag = useRef<() => void>(null);
  // A chip that leaves the page never hears of its drag's end.
  useEffect(() => () => endDrag.current?.(), []);

  function onDragStart({ currentTarget: chip, dataTransfer, clientX, clientY }: DragEvent<HTMLElement>) {
    endDrag.current?.();
    dataTransfer.effectAllowed = "move";
    dataTransfer.setData("text/plain", taskId);
    const { left, top, width, height } = chip.getBoundingClientRect();
    const preview = showPreview(chip, width);
    dataTransfer.setDragImage(preview, clamp(clientX - left, 0, width), clamp(clientY - top, 0, height));
    // Chromium calls a drag off when the page changes before the picture is taken.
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

/** The chip's own picture would have its cell's corners and be cut off by what scrolls. */
function showPreview(chip: HTMLElement, width: number): HTMLElement {
  const preview = document.createElement("div");
  preview.className = "cal-drag-preview";
  preview.style.width = `${width}px`;
  preview.inert = true;
  preview.append(chip.cloneNode(true));
  return document.body.appendChild(preview);
}
