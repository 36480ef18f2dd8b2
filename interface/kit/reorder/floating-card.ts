import { clamp } from "@shared/common/clamp";
import { MOTION_FAST_MS, MOTION_LARGE_MS, readPrefersReducedMotion } from "../../base/motion";

/** How much of its distance to the pointer the card covers in each frame. */
const SORTABLE_FOLLOW_SMOOTHING = 0.03;
const SORTABLE_PLACE_MS = MOTION_LARGE_MS;
const SORTABLE_HANDOFF_MS = MOTION_FAST_MS;

const LIFTED = { scale: 1.04, rotation: 0.8 };
const FLAT = { scale: 1, rotation: 0 };
const SETTLED_PX = 0.4;
const SETTLED_SCALE = 0.002;
/** For transitions that fire no event, because they change nothing or the window is hidden. */
const UNREPORTED_END_MS = 40;

const CLASS = "sortable-grip-list__float-card";

const lerp = (from: number, to: number, amount: number): number => from + (to - from) * amount;

export type SortableFloatingCard = ReturnType<typeof createSortableFloatingCard>;

/** A copy of the dragged row that follows the pointer, and then moves to its new place or fades out. */
export function createSortableFloatingCard(source: HTMLElement, pointerX: number, pointerY: number) {
  const still = readPrefersReducedMotion();
  const start = source.getBoundingClientRect();
  const offsetX = clamp(pointerX - start.left, 0, start.width);
  const offsetY = clamp(pointerY - start.top, 0, start.height);

  const card = copyAsDrawn(source);
  const at = { left: start.left, top: start.top, ...FLAT };
  const target = { left: pointerX - offsetX, top: pointerY - offsetY, ...(still ? FLAT : LIFTED) };
  let following = true;
  let frame = 0;

  const draw = () => {
    card.style.transform = `translate(${at.left}px, ${at.top}px) scale(${at.scale}) rotate(${at.rotation}deg)`;
  };
  const follow = () => {
    if (following && frame === 0) {
      frame = requestAnimationFrame(step);
    }
  };
  const step = () => {
    frame = 0;
    const amount = still ? 1 : SORTABLE_FOLLOW_SMOOTHING;
    at.left = lerp(at.left, target.left, amount);
    at.top = lerp(at.top, target.top, amount);
    at.scale = lerp(at.scale, target.scale, amount);
    at.rotation = lerp(at.rotation, target.rotation, amount);
    const settled =
      Math.abs(at.left - target.left) <= SETTLED_PX &&
      Math.abs(at.top - target.top) <= SETTLED_PX &&
      Math.abs(at.scale - target.scale) <= SETTLED_SCALE;
    if (settled) {
      Object.assign(at, target);
    } else {
      follow();
    }
    draw();
  };
  const stop = () => {
    following = false;
    cancelAnimationFrame(frame);
    frame = 0;
  };
  const wear = (look: string) => {
    card.classList.remove(`${CLASS}--lifted`, `${CLASS}--placing`);
    card.classList.add(`${CLASS}--${look}`);
  };
  const standOn = ({ left, top, width, height }: DOMRect) => {
    card.style.transition = "none";
    card.style.width = `${width}px`;
    card.style.height = `${height}px`;
    Object.assign(at, { left, top }, FLAT);
    draw();
  };
  const animate = (property: string, ms: number, easing: string, change: () => void) =>
    new Promise<void>((resolve) => {
      const duration = still ? 0 : ms;
      card.style.transition = `${property} ${duration}ms var(${easing})`;
      change();
      const done = () => {
        clearTimeout(timer);
        card.removeEventListener("transitionend", endWithProperty);
        resolve();
      };
      const endWithProperty = (event: TransitionEvent) => {
        if (event.target === card && event.propertyName === property) {
          done();
        }
      };
      const timer = setTimeout(done, duration + UNREPORTED_END_MS);
      card.addEventListener("transitionend", endWithProperty);
    });
  const fadeOut = () =>
    animate("opacity", SORTABLE_HANDOFF_MS, "--ease-exit", () => {
      card.style.opacity = "0";
    });

  standOn(start);
  document.body.append(card);
  // Forces a layout, so that the change to the lifted look is animated.
  card.getBoundingClientRect();
  wear("lifted");
  follow();

  return {
    moveTo(x: number, y: number) {
      target.left = x - offsetX;
      target.top = y - offsetY;
      follow();
    },
    async placeAt(left: number, top: number) {
      stop();
      wear("placing");
      await animate("transform", SORTABLE_PLACE_MS, "--ease-standard", () => {
        Object.assign(at, { left, top }, FLAT);
        draw();
      });
    },
    /** Covers the real row exactly, ready to fade out. */
    handOverTo(row: DOMRect | undefined) {
      wear("handoff");
      if (row) {
        standOn(row);
      }
    },
    crossfadeOut: fadeOut,
    dismiss() {
      stop();
      card.classList.add(`${CLASS}--dismiss`);
      return fadeOut();
    },
    cleanup() {
      stop();
      card.remove();
    },
  };
}

/** A cloned element doesn't include typed text and ticked boxes, so copy them. */
function copyAsDrawn(source: HTMLElement): HTMLElement {
  const copy = document.importNode(source, true);
  copy.removeAttribute("draggable");
  copy.classList.add(CLASS);
  copy.inert = true;
  const fields = copy.querySelectorAll("input, textarea");
  for (const [index, field] of source.querySelectorAll("input, textarea").entries()) {
    const copied = fields[index];
    if (field instanceof HTMLInputElement && copied instanceof HTMLInputElement) {
      copied.checked = field.checked;
    }
    if (hasText(field) && hasText(copied)) {
      copied.value = field.value;
    }
  }
  return copy;
}

const hasText = (field: Element | undefined): field is HTMLInputElement | HTMLTextAreaElement =>
  field instanceof HTMLTextAreaElement || (field instanceof HTMLInputElement && field.type !== "file");

/** Replaces the browser's own drag image. */
export function createTransparentDragImage() {
  const image = document.createElement("canvas");
  image.width = 1;
  image.height = 1;
  image.className = "sortable-grip-list__drag-image";
  document.body.append(image);
  return { image, cleanup: () => image.remove() };
}
