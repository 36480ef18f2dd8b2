import { WINDOW_PATH } from "../messages";
import { INTERFACE_HOST } from "../protocol";

/** In Electron, `window.open` returns null if the main process refuses the window. The browser always returns one. */
export function askBeforeOpening(): void {
  const open = window.open.bind(window);
  window.open = (url = "", name = "", features = "") => {
    // Without an opener, the page gets no window anyway.
    if (location.host !== INTERFACE_HOST || /noopener|noreferrer/.test(features)) {
      return open(url, name, features);
    }
    const wanted = new URL(url || "about:blank", document.baseURI).href;
    const request = new XMLHttpRequest();
    // Blocks the page until the main process has answered, as Electron does.
    request.open("GET", `${WINDOW_PATH}?${new URLSearchParams({ wanted, name, features })}`, false);
    request.send();
    return request.status === 204 ? open(url, name, features) : null;
  };
}
