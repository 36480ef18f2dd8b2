import { ipcMain } from "./ipc-main";
import { ZOOM_CHANNEL, type Zoom } from "./messages";
import type { WebContents } from "./window/web-contents";

/** The size of the window's frame, measured before the first zoom, because a zoomed page can't measure it. */
const frames = new WeakMap<WebContents, { width: number; height: number }>();

/** The browser's own zoom can't be controlled. Instead, the page is drawn smaller and then enlarged. */
function zoom(target: WebContents, { factor, outer, inner }: Zoom): void {
  const frame = frames.get(target) ?? { width: outer.width - inner.width, height: outer.height - inner.height };
  frames.set(target, frame);
  const width = Math.round((outer.width - frame.width) / factor);
  const height = Math.round((outer.height - frame.height) / factor);
  target
    .use((page) =>
      factor === 1
        ? page.send("Emulation.clearDeviceMetricsOverride")
        : page.send("Emulation.setDeviceMetricsOverride", {
            width,
            height,
            scale: factor,
            deviceScaleFactor: 0,
            mobile: false,
          }),
    )
    // Ignored, because the window may have closed.
    .catch(() => {});
}

ipcMain.on(ZOOM_CHANNEL, ({ sender }: { sender: WebContents }, wanted: Zoom) => zoom(sender, wanted));
