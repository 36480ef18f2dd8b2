import { cloneElement, type ReactElement, useEffect, useState } from "react";
import { DIALOG_EXIT_MS } from "./presence";

const RELEASE_FALLBACK_MS = DIALOG_EXIT_MS + 100;

type DialogElement = ReactElement<{ open?: boolean; onExited?: () => void }>;

interface RetainWhileClosingProps {
  live: boolean;
  /** One dialog. */
  children?: DialogElement | null | false;
}

/** Lets a dialog fade with its last content when what it was about is gone already. */
export function RetainWhileClosing({ live, children }: RetainWhileClosingProps) {
  const [last, setLast] = useState<DialogElement | null>(null);
  const current = (live && children) || null;
  if (current && current !== last) {
    setLast(current);
  }
  const closing = last !== null && !current;

  // For a dialog that never tells that it is gone.
  useEffect(() => {
    if (closing) {
      const timer = setTimeout(setLast, RELEASE_FALLBACK_MS, null);
      return () => clearTimeout(timer);
    }
  }, [closing]);

  return current ?? (last && cloneElement(last, { open: false, onExited: () => setLast(null) }));
}
