import { type CSSProperties, type PointerEvent, useRef, useState } from "react";
import type { PaneSizePreset } from "./pane-size";
import { clampWithViewport, readPaneSize, writePaneSize } from "./stored-pane-size";

interface PaneResize {
  size: number;
  /** For the element that lays the pane out. */
  cssStyle: CSSProperties;
  resetToDefault: () => void;
  handleProps: {
    onPointerDown: (event: PointerEvent<HTMLElement>) => void;
    onPointerMove: (event: PointerEvent<HTMLElement>) => void;
    onPointerUp: (event: PointerEvent<HTMLElement>) => void;
    onDoubleClick: () => void;
  };
}

/** A pane whose size is dragged by a handle at its end (right or bottom) or at its start. */
export function usePaneResize(preset: PaneSizePreset, edge: "start" | "end" = "end"): PaneResize {
  const [size, setSize] = useState(() => readPaneSize(preset));
  /** The place and the size at the start, and the size by now. */
  const drag = useRef<{ from: number; size: number; reached: number } | null>(null);

  const place = (event: PointerEvent) => (preset.axis === "horizontal" ? event.clientX : event.clientY);
  const resetToDefault = () => {
    const reset = clampWithViewport(preset.defaultSize, preset);
    setSize(reset);
    writePaneSize(preset, reset);
  };
  return {
    size,
    cssStyle: { [preset.cssVarName]: `${size}px` },
    resetToDefault,
    handleProps: {
      onPointerDown(event) {
        if (event.button === 0) {
          event.preventDefault();
          drag.current = { from: place(event), size, reached: size };
          event.currentTarget.setPointerCapture(event.pointerId);
        }
      },
      onPointerMove(event) {
        if (drag.current) {
          const moved = place(event) - drag.current.from;
          drag.current.reached = clampWithViewport(drag.current.size + (edge === "end" ? moved : -moved), preset);
          setSize(drag.current.reached);
        }
      },
      onPointerUp(event) {
        if (drag.current) {
          writePaneSize(preset, drag.current.reached);
          drag.current = null;
          event.currentTarget.releasePointerCapture(event.pointerId);
        }
      },
      onDoubleClick: resetToDefault,
    },
  };
}
