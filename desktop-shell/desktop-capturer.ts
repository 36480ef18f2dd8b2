import type { Size, SourcesOptions } from "electron";
import { settings } from "./settings";
import { openWindows } from "./window/open-windows";
import type { Page } from "./window/page";

const pictureOf = (png: string) => ({ isEmpty: () => png === "", toDataURL: () => `data:image/png;base64,${png}` });

async function picture(page: Page, { width, height }: Size): Promise<string> {
  const { cssVisualViewport: seen } = await page.send("Page.getLayoutMetrics");
  const scale = Math.min(width / seen.clientWidth, height / seen.clientHeight);
  const clip = { x: 0, y: 0, width: seen.clientWidth, height: seen.clientHeight, scale };
  return (await page.send("Page.captureScreenshot", { clip })).data;
}

let listings = 0;

/** On Wayland, the ids of earlier listings mean nothing any more. */
export const isListed = (id: unknown): boolean => String(id).split(":")[1] === String(listings);

export const desktopCapturer = {
  /**
   * The browser can only capture its own page, so the preview of the screen shows that as well. On Wayland, Electron
   * gives every source a new id at each call, so this does the same.
   */
  async getSources({ types, thumbnailSize = { width: 150, height: 150 } }: SourcesOptions) {
    const [window] = openWindows();
    const wanted = window && thumbnailSize.width * thumbnailSize.height > 0;
    const thumbnail = pictureOf(wanted ? await window.webContents.use((page) => picture(page, thumbnailSize)) : "");
    const appIcon = pictureOf("");
    listings += 1;
    const ownWindow = { id: `window:${listings}:0`, name: "Tarnivex", display_id: "", thumbnail, appIcon };
    const entireScreen = {
      id: `screen:${listings}:0`,
      name: "Entire screen",
      display_id: "0",
      thumbnail,
      appIcon: null,
    };
    return settings.wayland
      ? [ownWindow]
      : [entireScreen, ownWindow].filter(({ id }) => types.some((type) => id.startsWith(type)));
  },
};
