import { type RefObject, useEffectEvent, useLayoutEffect } from "react";

type ElementRef = Readonly<RefObject<Element | null>>;

/** Anything that lies over the page: a dialog, a menu, a popover, a pane. */
export interface Layer {
  /** Its own element, and what else belongs to it: usually the button that opened it. A press in them is inside. */
  elements: readonly ElementRef[];
  /** Where it was opened, if a press there is outside all the same. */
  origin?: ElementRef;
  /** Without it Escape goes to the layer beneath. */
  onEscape?: (event: KeyboardEvent) => void;
  /** Only an Escape from inside counts, as for a pane beside the page. */
  escapeFromInside?: boolean;
  onOutsidePress?: (event: MouseEvent) => void;
  /** While the focus is in this layer and in none above it, or in none at all. */
  onTab?: (event: KeyboardEvent) => void;
  /** Nothing beneath it hears of keys and presses. */
  modal?: boolean;
}

/** From the lowest to the topmost; each tells what it is at the moment of asking. */
const stack: (() => Layer)[] = [];

/** Puts a layer on top until the returned function takes it away. */
function openLayer(read: () => Layer): () => void {
  if (stack.length === 0) {
    document.addEventListener("keydown", handleKey);
    document.addEventListener("mousedown", handlePress, true);
  }
  stack.push(read);
  return () => {
    stack.splice(stack.lastIndexOf(read), 1);
    if (stack.length === 0) {
      document.removeEventListener("keydown", handleKey);
      document.removeEventListener("mousedown", handlePress, true);
    }
  };
}

/** The calling component's layer, open while `active`. */
export function useLayer(active: boolean, layer: Layer): void {
  const read = useEffectEvent(() => layer);
  // Before the paint: a key pressed as soon as the layer shows must reach it.
  useLayoutEffect(() => (active ? openLayer(() => read()) : undefined), [active]);
}

/** For what has no element of its own to guard. */
export const useEscapeToClose = (onClose: () => void, active: boolean): void =>
  useLayer(active, { elements: [], onEscape: onClose });

/** A layer that was opened from inside another is a part of it, wherever it is drawn. */
function isInside(layer: Layer, place: Node | null, above: readonly Layer[]): boolean {
  const holds = (node: Node | null = null) => layer.elements.some(({ current }) => current?.contains(node));
  return (
    holds(place) ||
    above.some(
      (child, index) =>
        isInside(child, place, above.slice(0, index)) &&
        [...child.elements, child.origin].some((from) => holds(from?.current)),
    )
  );
}

/** The layers that an event concerns, from the topmost down, and whether it happened inside them. */
function layersFor({ target }: Event) {
  const layers = stack.map((read) => read()).reverse();
  const modal = layers.findIndex((layer) => layer.modal);
  const reached = modal === -1 ? layers : layers.slice(0, modal + 1);
  const place = target instanceof Node ? target : null;
  return reached.map((layer, index) => ({ layer, inside: isInside(layer, place, reached.slice(0, index)) }));
}

/** Last of all, so that a control which used the key has already said so. */
function handleKey(event: KeyboardEvent): void {
  if (event.defaultPrevented || event.isComposing) {
    return;
  }
  if (event.key === "Tab") {
    layersFor(event)
      .find(({ layer, inside }) => inside || layer.modal)
      ?.layer.onTab?.(event);
  }
  if (event.key === "Escape") {
    const taker = layersFor(event).find(
      ({ layer, inside }) => layer.onEscape && (inside || !layer.escapeFromInside),
    )?.layer;
    if (taker) {
      event.preventDefault();
      taker.onEscape?.(event);
    }
  }
}

/** First of all, while what was pressed is still in its place. */
function handlePress(event: MouseEvent): void {
  for (const { layer, inside } of layersFor(event)) {
    if (!inside) {
      layer.onOutsidePress?.(event);
    }
  }
}
