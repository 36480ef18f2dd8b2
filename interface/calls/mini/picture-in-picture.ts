import { useEffect, useRef, useState } from "react";

const PIP_SIZE = { width: 340, height: 170 };

/** A small window that stays above other applications. It closes when the component is unmounted. */
export function usePictureInPictureHost() {
  const [opened, setOpened] = useState<Window | null>(null);
  const owner = useRef<{ isMounted: boolean; window?: Window }>({ isMounted: true }).current;
  useEffect(() => {
    owner.isMounted = true;
    return () => {
      owner.isMounted = false;
      owner.window?.close();
    };
  }, [owner]);

  async function open() {
    // If the window is refused, the panel stays inside the client.
    const pip = await window.documentPictureInPicture.requestWindow(PIP_SIZE).catch(() => undefined);
    if (pip && owner.isMounted) {
      owner.window = pip;
      copyStyles(pip.document);
      pip.document.body.className = document.body.className;
      pip.document.body.style.margin = "0";
      pip.addEventListener("pagehide", () => setOpened((current) => (current === pip ? null : current)));
      setOpened(pip);
    } else {
      pip?.close();
    }
  }

  function close() {
    opened?.close();
    setOpened(null);
  }

  return {
    supported: "documentPictureInPicture" in window,
    target: opened?.document.body ?? null,
    open,
    close,
  };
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
