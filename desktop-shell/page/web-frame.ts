import { ZOOM_CHANNEL, type Zoom } from "../messages";

export function createWebFrame(send: (channel: string, zoom: Zoom) => void) {
  let factor = 1;
  let told = "";

  const tell = () => {
    const now = [factor, outerWidth, outerHeight].join();
    if (now !== told) {
      told = now;
      send(ZOOM_CHANNEL, {
        factor,
        outer: { width: outerWidth, height: outerHeight },
        inner: { width: innerWidth, height: innerHeight },
      });
    }
  };
  return {
    setZoomFactor(next: number): void {
      factor = next;
      tell();
      // There is no event when a zoomed page's window changes its size, so this checks when the pointer returns.
      addEventListener("mouseover", tell, { passive: true });
    },
  };
}
