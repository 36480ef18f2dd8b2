/** If a control appeared this shortly before the click, the user can't have meant it. */
const TOO_SOON_MS = 250;

const controlAt = (target: EventTarget | null) =>
  target instanceof Element ? target.closest("a, button, input, label, [role], [tabindex]") : null;

/**
 * Ignores the second click of a double click if the first one has moved another control under the pointer, such as the
 * next row of a list or a button behind a dialog. A double click whose two clicks hit different things is ignored too.
 */
export function ignoreStrayClicks(): void {
  let last: { control: Element | null; at: number } | undefined;
  let hasMoved = false;
  const ignore = (event: MouseEvent) => {
    event.preventDefault();
    event.stopPropagation();
  };
  window.addEventListener(
    "click",
    (event) => {
      const { detail, target, timeStamp } = event;
      const control = controlAt(target);
      hasMoved = last !== undefined && last.control !== control;
      const isStray = detail > 1 && last && hasMoved && timeStamp - last.at < TOO_SOON_MS;
      last = { control, at: timeStamp };
      if (isStray) {
        ignore(event);
      }
    },
    { capture: true },
  );
  window.addEventListener("dblclick", (event) => hasMoved && ignore(event), { capture: true });
}
