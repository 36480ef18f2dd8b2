import type { Protocol } from "devtools-protocol";
import type { Rectangle, Size } from "electron";
import type { Page } from "./page";

type WindowState = Protocol.Browser.WindowState;
type PlaceEvent = "move" | "resize" | "maximize" | "unmaximize" | "minimize" | "restore";

const ENTERED: Partial<Record<WindowState, PlaceEvent>> = { maximized: "maximize", minimized: "minimize" };
const LEFT: Partial<Record<WindowState, PlaceEvent>> = { maximized: "unmaximize", minimized: "restore" };

/** The position and state of a window. It changes immediately, although the browser only confirms it later. */
export class WindowPlace {
  state: WindowState = "normal";
  normalBounds: Rectangle;
  #toldState: WindowState = "normal";
  #beforeMinimized: WindowState = "normal";
  #changes = 0;
  #settled = false;
  #page: Promise<Page>;

  constructor(
    public bounds: Rectangle,
    private readonly least: Size,
    page: Promise<Page>,
    private readonly tell: (event: PlaceEvent) => void,
  ) {
    this.normalBounds = bounds;
    this.#page = page;
  }

  enter(next: WindowState): void {
    if (next === this.state) {
      return;
    }
    if (next === "minimized") {
      this.#beforeMinimized = this.state;
    }
    const steps: Protocol.Browser.Bounds[] = [{ windowState: next }];
    if (this.state !== "normal" && next !== "normal") {
      steps.unshift({ windowState: "normal" });
    }
    this.state = next;
    void this.#change(steps);
  }

  restore(): void {
    if (this.state === "minimized") {
      this.enter(this.#beforeMinimized);
    }
  }

  /** Called when the page has noticed a change of its window. */
  async look(): Promise<void> {
    const changes = this.#changes;
    const page = await this.#page;
    const { bounds } = await page.send("Browser.getWindowForTarget");
    // Ignore the answer if the window was changed in the meantime.
    if (changes === this.#changes) {
      this.#note(bounds);
    }
  }

  /** The window opens before the size of the screen is known. If it doesn't fit, it is moved to the centre. */
  settle(area: Rectangle): void {
    if (this.#settled) {
      return;
    }
    this.#settled = true;
    const { x, y, width, height } = this.normalBounds;
    const isInside =
      x >= area.x && y >= area.y && x + width <= area.x + area.width && y + height <= area.y + area.height;
    if (this.state === "normal" && !isInside) {
      const size = { width: Math.min(width, area.width), height: Math.min(height, area.height) };
      const left = area.x + Math.round((area.width - size.width) / 2);
      const top = area.y + Math.round((area.height - size.height) / 2);
      void this.#change([{ left, top, ...size }]);
    }
  }

  async #change(steps: Protocol.Browser.Bounds[]): Promise<void> {
    this.#changes += 1;
    try {
      const page = await this.#page;
      const { windowId } = await page.send("Browser.getWindowForTarget");
      for (const bounds of steps) {
        await page.send("Browser.setWindowBounds", { windowId, bounds });
      }
      await this.look();
    } catch {
      // The window was closed.
    }
  }

  #note({ left = 0, top = 0, width = 0, height = 0, windowState = "normal" }: Protocol.Browser.Bounds): void {
    const before = this.bounds;
    this.bounds = { x: left, y: top, width, height };
    this.state = windowState;
    if (windowState === "normal") {
      this.normalBounds = this.bounds;
    }
    const events: (PlaceEvent | false | undefined)[] = [
      (left !== before.x || top !== before.y) && "move",
      (width !== before.width || height !== before.height) && "resize",
      windowState !== this.#toldState && LEFT[this.#toldState],
      windowState !== this.#toldState && ENTERED[windowState],
    ];
    this.#toldState = windowState;
    for (const event of events) {
      if (event) {
        this.tell(event);
      }
    }
    if (windowState === "normal" && (width < this.least.width || height < this.least.height)) {
      const size = { width: Math.max(width, this.least.width), height: Math.max(height, this.least.height) };
      void this.#change([size]);
    }
  }
}
