import { type DragEvent, useRef, useState } from "react";

interface FileDropOptions {
  /** Called with at least one file. */
  onFiles: (files: File[]) => void;
  disabled?: boolean;
}

/** Makes an area accept dropped files: spread `dropProps` on it. Other drags, for example of text, are ignored. */
export function useFileDrop({ onFiles, disabled = false }: FileDropOptions) {
  // Entering a child fires before leaving its parent, so count how many elements have been entered.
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
      // Needed if an area inside this one takes the files.
      onDropCapture: () => setDepth(0),
      onDrop(event: DragEvent) {
        const files = [...event.dataTransfer.files];
        if (files.length === 0) {
          return;
        }
        // Needed even while disabled: otherwise the window would open the file.
        event.preventDefault();
        if (!disabled) {
          // Keeps a surrounding area from uploading the files too.
          event.stopPropagation();
          onFiles(files);
        }
      },
    },
  };
}

const carriesFiles = (event: DragEvent) => event.dataTransfer.types.includes("Files");
