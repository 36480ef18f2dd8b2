import { clampToFit } from "@shared/common/clamp";
import { parseJson } from "@shared/common/parse-json";
import { type PointerEvent as ReactPointerEvent, useEffect, useState } from "react";
import { z } from "zod";
import { readStoredText, writeStoredText } from "../../base/stored-text";

const STORAGE_KEY = "tarnivex.call-mini-rect";
const MIN_W = 280;
const MIN_H = 132;
const EDGE = 8;
const DEFAULT_SIZE = { w: 320, h: 150 };

const rectSchema = z.object({ x: z.number(), y: z.number(), w: z.number(), h: z.number() });
type Rect = z.infer<typeof rectSchema>;

function clampRect(rect: Rect): Rect {
  const w = clampToFit(rect.w, MIN_W, innerWidth - 2 * EDGE);
  const h = clampToFit(rect.h, MIN_H, innerHeight - 2 * EDGE);
  return {
    x: clampToFit(rect.x, EDGE, innerWidth - w - EDGE),
    y: clampToFit(rect.y, EDGE, innerHeight - h - EDGE),
    w,
    h,
  };
}

function initialRect(): Rect {
  const stored = rectSchema.safeParse(parseJson(readStoredText(STORAGE_KEY))).data;
  return clampRect(stored ?? { x: innerWidth - DEFAULT_SIZE.w - 24, y: 56, ...DEFAULT_SIZE });
}

type Gesture = (pointer: PointerEvent) => Rect;

export function useCallMiniRect() {
  const [rect, setRect] = useState(initialRect);
  const [gesture, setGesture] = useState<{ follow: Gesture; from: Rect } | null>(null);

  useEffect(() => {
    const refit = () => setRect(clampRect);
    window.addEventListener("resize", refit);
    return () => window.removeEventListener("resize", refit);
  }, []);

  useEffect(() => {
    if (!gesture) {
      return;
    }
    let latest = gesture.from;
    const move = (pointer: PointerEvent) => {
      latest = clampRect(gesture.follow(pointer));
      setRect(latest);
    };
    const end = () => {
      writeStoredText(STORAGE_KEY, JSON.stringify(latest));
      setGesture(null);
    };
    const listening = new AbortController();
    window.addEventListener("pointermove", move, listening);
    window.addEventListener("pointerup", end, listening);
    window.addEventListener("pointercancel", end, listening);
    return () => listening.abort();
  }, [gesture]);

  const starter = (change: (dx: number, dy: number) => Rect) => (press: ReactPointerEvent) => {
    if (press.button === 0) {
      press.preventDefault();
      setGesture({ from: rect, follow: (now) => change(now.clientX - press.clientX, now.clientY - press.clientY) });
    }
  };
  return {
    rect,
    startMove: starter((dx, dy) => ({ ...rect, x: rect.x + dx, y: rect.y + dy })),
    startResize: starter((dx, dy) => ({ ...rect, w: rect.w + dx, h: rect.h + dy })),
  };
}
