import { type CSSProperties, type PointerEvent, useRef, useState } from "react";
import type { PaneSizePreset } from "./pane-size";
import { clampWithViewport, readPaneSize, writePaneSize } from "./stored-pane-size";

interface PaneResize {
  size: number;
  /** For the element that lays out the pane. */
  cssStyle: CSSProperties;
  resetToDefault: () => void;
  handleProps: {
    onPointerDown: (event: PointerEvent<HTMLElement>) => void;
    onPointerMove: (event: PointerEvent<HTMLElement>) => void;
    onPointerUp: (event: PointerEvent<HTMLElement>) => void;
    onDoubleClick: () => void;
  };
}

/** Lets the user drag a pane's edge: the one at its end (right or bottom), or the one at its start. */
export function usePaneResize(preset: PaneSizePreset, edge: "start" | "end" = "end"): PaneResize {
  const [size, setSize] = useState(() => readPaneSize(preset));
  /** Pointer position and size at the start of the drag, and the latest size. */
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
