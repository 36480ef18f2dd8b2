import type { ReactNode } from "react";
import { useCustomWindowControls, WindowControls } from "../../kit/window-controls";
import { useRouteTitle } from "../routes/use-route-title";

interface WindowBarProps {
  onSlotRef: (slot: HTMLElement | null) => void;
  trailing?: ReactNode;
}

/** Shows the page's title until the page renders its own header here. */
export function WindowBar({ onSlotRef, trailing }: WindowBarProps) {
  const drawsControls = useCustomWindowControls();
  return (
    <header className="window-bar window-drag">
      <div className="page-head window-bar__title">
        <h1>
          <span className="clip">{useRouteTitle()}</span>
        </h1>
      </div>
      <div ref={onSlotRef} className="window-bar__slot" />
      {trailing}
      {drawsControls && <WindowControls />}
    </header>
  );
}
