import type { FromPage } from "../messages";

/** Every browser tells where the free part of the screen begins, though no standard says so. */
interface AvailableScreen {
  availLeft: number;
  availTop: number;
}

/** Keys that the shell acts on unless the main process prevents it. They are held back until it has decided. */
function isShellKey({ key, ctrlKey, metaKey, shiftKey, altKey }: KeyboardEvent): boolean {
  const name = key.toLowerCase();
  const modified = ctrlKey || metaKey;
  return !altKey && (name === "f5" || name === "f12" || (modified && (name === "r" || (name === "i" && shiftKey))));
}

/** The main process never takes it, and Electron's default menu only gets what the page leaves. */
const isPageFirst = ({ key, shiftKey }: KeyboardEvent) => shiftKey && key.toLowerCase() === "r";

/** Keys by which a browser, but no application, opens something of its own. */
const BROWSER_KEYS = new Set(["d", "g", "h", "j", "n", "o", "s", "t", "u"]);

function refuseBrowserKey(event: KeyboardEvent): void {
  if ((event.ctrlKey || event.metaKey) && BROWSER_KEYS.has(event.key.toLowerCase())) {
    event.preventDefault();
  }
}

export function watchWindow(tell: (message: FromPage) => void): void {
  const takeShellKey = (event: KeyboardEvent) => {
    if (!event.isTrusted || !isShellKey(event) || event.defaultPrevented) {
      return;
    }
    event.preventDefault();
    event.stopImmediatePropagation();
    const { key, code, ctrlKey: control, metaKey: meta, shiftKey: shift, altKey: alt, repeat: isAutoRepeat } = event;
    const type = event.type === "keyup" ? "keyUp" : "keyDown";
    tell({ type: "key", input: { type, key, code, control, meta, shift, alt, isAutoRepeat } });
  };
  const onKey = (event: KeyboardEvent) => {
    // Moved to the end each time: the page's own listeners must find the event as it was.
    for (const afterPage of [takeShellKey, refuseBrowserKey]) {
      removeEventListener("keydown", afterPage);
      addEventListener("keydown", afterPage);
    }
    if (!isPageFirst(event)) {
      takeShellKey(event);
    }
  };
  addEventListener("keydown", onKey, true);
  addEventListener("keyup", onKey, true);

  addEventListener("focus", () => tell({ type: "focus", focused: true }));
  addEventListener("blur", () => tell({ type: "focus", focused: false }));
  addEventListener("online", () => tell({ type: "online", online: true }));
  addEventListener("offline", () => tell({ type: "online", online: false }));

  // A page isn't told that its window has moved, so it looks whenever somebody may have moved it.
  let place = "";
  const look = () => {
    const now = [screenX, screenY, outerWidth, outerHeight].join();
    if (now !== place) {
      place = now;
      const { availLeft = 0, availTop = 0, availWidth, availHeight }: Partial<AvailableScreen> & Screen = screen;
      tell({ type: "moved", workArea: { x: availLeft, y: availTop, width: availWidth, height: availHeight } });
    }
  };
  look();
  for (const name of ["resize", "focus", "blur", "mouseover", "mouseout", "visibilitychange"]) {
    addEventListener(name, look, { passive: true });
  }
}
