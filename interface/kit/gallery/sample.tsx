import type { ReactNode } from "react";
import "./gallery.css";

interface SampleProps {
  name: string;
  /** The event that opens the control, if there is more to see than its closed state. `room` reserves space for it. */
  opens?: "click" | "contextmenu" | "pointerover";
  room?: number;
  wide?: boolean;
  children: ReactNode;
}

export const Sample = ({ name, opens, room, wide = false, children }: SampleProps) => (
  <section className="gallery__sample" data-wide={wide || undefined} style={{ paddingBottom: room }}>
    <h2>{name}</h2>
    <div className="gallery__controls" data-opened-by={opens}>
      {children}
    </div>
  </section>
);

/** Opens all samples without mouse presses, since a press would close the ones that are already open. */
export function openAllSamples(page: Element): void {
  for (const controls of page.querySelectorAll<HTMLElement>("[data-opened-by]")) {
    const { left, top } = controls.getBoundingClientRect();
    const type = controls.dataset.openedBy ?? "";
    controls
      .querySelector("button")
      ?.dispatchEvent(new PointerEvent(type, { bubbles: true, cancelable: true, clientX: left, clientY: top + 36 }));
  }
}

const STATES = ["Default", "Hover", "Pressed", "Focus"];

interface StatesProps {
  rows: readonly { name: string; control: ReactNode; others?: readonly ReactNode[] }[];
  /** The column headings for `others`. */
  others?: readonly string[];
}

/** Shows each control normally, hovered, focused and in further states. */
export const States = ({ rows, others = [] }: StatesProps) => (
  <table className="gallery__states">
    <thead>
      <tr>
        <td />
        {[...STATES, ...others].map((state) => (
          <th key={state} scope="col">
            {state}
          </th>
        ))}
      </tr>
    </thead>
    <tbody>
      {rows.map(({ name, control, others: more = [] }) => (
        <tr key={name}>
          <th scope="row">{name}</th>
          {STATES.map((state) => (
            <td key={state} data-state={state}>
              {control}
            </td>
          ))}
          {others.map((state, index) => (
            <td key={state}>{more[index]}</td>
          ))}
        </tr>
      ))}
    </tbody>
  </table>
);
