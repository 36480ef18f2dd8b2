import { CALL_WINDOW_ADDRESS, CALL_WINDOW_NAME } from "@shared/ipc/call-window";
import { useEffect, useState } from "react";

/** A small window that stays above other applications. It closes when the component is unmounted. */
export function usePictureInPictureHost(title: string) {
  const [opened, setOpened] = useState<Window | null>(null);
  useEffect(() => () => opened?.close(), [opened]);

  /** Opens it at this place of the client's window. */
  function open({ x, y }: { x: number; y: number }) {
    const place = `left=${Math.round(screenX + x)},top=${Math.round(screenY + y)}`;
    const pip = window.open(CALL_WINDOW_ADDRESS, CALL_WINDOW_NAME, `popup,${place}`);
    // If the window is refused, the panel stays inside the client.
    if (!pip) {
      return;
    }
    copyStyles(pip.document);
    pip.document.title = title;
    pip.document.body.className = document.body.className;
    pip.document.body.style.margin = "0";
    pip.addEventListener("pagehide", () => setOpened((current) => (current === pip ? null : current)));
    setOpened(pip);
  }

  return { target: opened?.document.body ?? null, open, close: () => setOpened(null) };
}

function copyStyles(target: Document): void {
  for (const sheet of document.styleSheets) {
    try {
      const textContent = Array.from(sheet.cssRules, ({ cssText }) => cssText)
        .join("\n")
        // URLs of fonts are relative to their style sheet, so make them absolute.
        .replace(/url\("(\.[^"]*)"\)/g, (_url, path) => `url("${new URL(path, sheet.href ?? location.href)}")`);
      target.head.append(Object.assign(target.createElement("style"), { textContent }));
    } catch {
      // The rules of another origin's style sheet can't be read.
      if (sheet.href) {
        target.head.append(Object.assign(target.createElement("link"), { rel: "stylesheet", href: sheet.href }));
      }
    }
  }
  for (const { name, value } of document.documentElement.attributes) {
    target.documentElement.setAttribute(name, value);
  }
}
