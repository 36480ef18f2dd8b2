import { type DragEvent, useRef, useState } from "react";

interface FileDropOptions {
  /** Gets at least one file. */
  onFiles: (files: File[]) => void;
  disabled?: boolean;
}

/** An area that takes dropped files: spread `dropProps` on it. Other drags, such as of text or a row, pass through. */
export function useFileDrop({ onFiles, disabled = false }: FileDropOptions) {
  // The browser tells of entering a child before it tells of leaving its parent.
  const depth = useRef(0);
  const [isOver, setOver] = useState(false);
  const setDepth = (next: number) => {
    depth.current = Math.max(next, 0);
    setOver(depth.current > 0);
  };

  return {
    isOver: isOver && !disabled,
    dropProps: {
      onDragEnter(event: DragEvent) {
        if (carriesFiles(event)) {
          event.preventDefault();
          setDepth(depth.current + 1);
        }
      },
      onDragOver(event: DragEvent) {
        if (carriesFiles(event)) {
          event.preventDefault();
          event.dataTransfer.dropEffect = disabled ? "none" : "copy";
        }
      },
      onDragLeave: () => setDepth(depth.current - 1),
      // Also when an area inside this one takes the files.
      onDropCapture: () => setDepth(0),
      onDrop(event: DragEvent) {
        const files = [...event.dataTransfer.files];
        if (files.length === 0) {
          return;
        }
        // Also while disabled, or the window would open the file.
        event.preventDefault();
        if (!disabled) {
          // An area around this one would upload them again.
          event.stopPropagation();
          onFiles(files);
        }
      },
    },
  };
}

const carriesFiles = (event: DragEvent) => event.dataTransfer.types.includes("Files");
