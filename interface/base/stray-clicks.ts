/** Nobody has aimed at what appeared under the pointer so shortly before the press. */
const TOO_SOON_MS = 250;

const controlAt = (target: EventTarget | null) =>
  target instanceof Element ? target.closest("a, button, input, label, [role], [tabindex]") : null;

/**
 * The second click of a double click does nothing where the first one has put another control under the pointer: the
 * next row of a list, or the button that a closed dialog had covered.
 */
export function ignoreStrayClicks(): void {
  let last: { control: Element | null; at: number } | undefined;
  window.addEventListener(
    "click",
    (event) => {
      const { detail, target, timeStamp } = event;
      const control = controlAt(target);
      const isStray = detail > 1 && last && last.control !== control && timeStamp - last.at < TOO_SOON_MS;
      last = { control, at: timeStamp };
      if (isStray) {
        event.preventDefault();
        event.stopPropagation();
      }
    },
    { capture: true },
  );
}
