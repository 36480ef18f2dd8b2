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
      // A zoomed page isn't told that its window has another size, so it looks when the pointer comes back.
      addEventListener("mouseover", tell, { passive: true });
    },
  };
}
