import { memo, useEffect, useLayoutEffect, useState } from "react";
import { scheduleIdle } from "../../base/idle";
import { lazyModule, preloadModule, useLazyModule } from "../../base/lazy-module";
import { useCommandPalette } from "./context";

const dialogCode = lazyModule(() => import("./dialog"));

export const CommandPalette = memo(function CommandPalette() {
  const { open, setOpen } = useCommandPalette();
  const code = useLazyModule(dialogCode, open);
  useEffect(() => scheduleIdle(() => preloadModule(dialogCode)), []);

  const [query, setQuery] = useState("");
  const [opening, setOpening] = useState({ open, count: 0 });
  if (opening.open !== open) {
    setOpening({ open, count: opening.count + Number(open) });
    if (open) {
      setQuery("");
    }
  }

  // Until the palette's code is loaded, typed keys are collected for its field and don't reach the page.
  const isAwaited = open && !code;
  useLayoutEffect(() => {
    if (!isAwaited) {
      return;
    }
    const keep = (event: KeyboardEvent) => {
      const { key, ctrlKey, metaKey } = event;
      if (ctrlKey || metaKey) {
        return;
      }
      event.preventDefault();
      event.stopPropagation();
      if (key === "Escape") {
        setOpen(false);
      } else if (key === "Backspace") {
        setQuery((typed) => typed.slice(0, -1));
      } else if (key.length === 1) {
        setQuery((typed) => typed + key);
      }
    };
    window.addEventListener("keydown", keep, true);
    return () => window.removeEventListener("keydown", keep, true);
  }, [isAwaited, setOpen]);

  return code && <code.PaletteDialog opening={opening.count} query={query} onQueryChange={setQuery} />;
});
