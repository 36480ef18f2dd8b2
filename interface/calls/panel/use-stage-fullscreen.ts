import { type RefObject, useEffect, useState } from "react";
import { leaveFullscreen } from "../session/fullscreen";

const FULLSCREEN_CONTROLS_IDLE_MS = 2500;
const ACTIVITY_EVENTS = ["mousemove", "pointerdown", "keydown"];

export type StageFullscreen = ReturnType<typeof useStageFullscreen>;

export function useStageFullscreen(stageRef: RefObject<HTMLElement | null>) {
  const [isFullscreen, setFullscreen] = useState(false);
  const [isIdle, setIdle] = useState(false);

  useEffect(() => {
    const stage = stageRef.current;
    const isOnScreen = () => stage !== null && document.fullscreenElement === stage;
    const read = () => setFullscreen(isOnScreen());
    read();
    document.addEventListener("fullscreenchange", read);
    return () => {
      document.removeEventListener("fullscreenchange", read);
      if (isOnScreen()) {
        leaveFullscreen();
      }
    };
  }, [stageRef]);

  useEffect(() => {
    if (!isFullscreen) {
      return;
    }
    let timer: ReturnType<typeof setTimeout> | undefined;
    const wake = () => {
      setIdle(false);
      clearTimeout(timer);
      timer = setTimeout(setIdle, FULLSCREEN_CONTROLS_IDLE_MS, true);
    };
    const listening = new AbortController();
    for (const event of ACTIVITY_EVENTS) {
      stageRef.current?.addEventListener(event, wake, listening);
    }
    wake();
    return () => {
      listening.abort();
      clearTimeout(timer);
      setIdle(false);
    };
  }, [isFullscreen, stageRef]);

  function toggle() {
    if (isFullscreen) {
      leaveFullscreen();
    } else {
      // If fullscreen is refused, the stage stays in the window.
      stageRef.current?.requestFullscreen().catch(() => {});
    }
  }

  return { isFullscreen, controlsVisible: !isIdle, toggle };
}
