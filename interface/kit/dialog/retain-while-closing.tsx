import { cloneElement, type ReactElement, useEffect, useState } from "react";
import { DIALOG_EXIT_MS } from "./presence";

const RELEASE_FALLBACK_MS = DIALOG_EXIT_MS + 100;

type DialogElement = ReactElement<{ open?: boolean; onExited?: () => void }>;

interface RetainWhileClosingProps {
  live: boolean;
  /** A single dialog. */
  children?: DialogElement | null | false;
}

/** Keeps showing a dialog's last content while it fades out, even if its subject no longer exists. */
export function RetainWhileClosing({ live, children }: RetainWhileClosingProps) {
  const [last, setLast] = useState<DialogElement | null>(null);
  const current = (live && children) || null;
  if (current && current !== last) {
    setLast(current);
  }
  const closing = last !== null && !current;

  // For dialogs that don't report the end of their exit.
  useEffect(() => {
    if (closing) {
      const timer = setTimeout(setLast, RELEASE_FALLBACK_MS, null);
      return () => clearTimeout(timer);
    }
  }, [closing]);

  return current ?? (last && cloneElement(last, { open: false, onExited: () => setLast(null) }));
}
