import { expandTourRect, type TourRect } from "./tour-geometry";

/** Measure again after these times, because a dialog's animation moves its content without an event. */
const RETRY_DELAYS_MS = [50, 150, 400];

/** Hidden pages may contain an element with the same name. */
const findTourTarget = (targetId: string) =>
  [...document.querySelectorAll(`[data-tour-target="${targetId}"]`)].find((element) => {
    const { width, height } = element.getBoundingClientRect();
    return width >= 1 && height >= 1;
  });

/**
 * Reports the target's position, now and after every change. Null while it doesn't exist. Returns a function that stops
 * it.
 */
export function subscribeTourTargetMeasurements(
  targetId: string | undefined,
  onUpdate: (rect: TourRect | null) => void,
): () => void {
  let target: Element | undefined;
  let frame = 0;

  function measure() {
    const found = targetId ? findTourTarget(targetId) : undefined;
    if (found !== target) {
      target = found;
      sizes.disconnect();
      if (found) {
        found.scrollIntoView({ block: "nearest", inline: "nearest", behavior: "instant" });
        sizes.observe(found);
      }
    }
    onUpdate(found ? expandTourRect(found.getBoundingClientRect()) : null);
  }

  function measureSoon() {
    cancelAnimationFrame(frame);
    frame = requestAnimationFrame(measure);
  }

  const sizes = new ResizeObserver(measureSoon);
  const changes = new MutationObserver(measureSoon);
  changes.observe(document.body, {
    childList: true,
    subtree: true,
    attributeFilter: ["data-tour-target", "class", "style", "hidden"],
  });
  const listening = new AbortController();
  for (const type of ["resize", "scroll", "animationend"]) {
    window.addEventListener(type, measureSoon, { capture: true, signal: listening.signal });
  }
  const timers = RETRY_DELAYS_MS.map((delay) => setTimeout(measure, delay));
  measure();

  return () => {
    listening.abort();
    timers.forEach(clearTimeout);
    cancelAnimationFrame(frame);
    sizes.disconnect();
    changes.disconnect();
  };
}
