import type { ReactNode } from "react";
import { createBus } from "../../base/bus";
import { readMotionPreferences, shouldAnimateExit } from "../../base/motion";
import {
  addToast,
  isPassing,
  markToastExiting,
  removeToast,
  selectShownToasts,
  TOAST_EXIT_MS,
  type ToastOptions,
  type ToastStack,
  type ToastVariant,
} from "./toast-stack";

const STEP_MS = 100;
/** Toasts are removed when their exit animation ends, or after this time if it never does. */
const EXIT_LIMIT_MS = TOAST_EXIT_MS + 32;

interface Countdown {
  remainingMs: number;
  /** Paused while the pointer is on the toast. */
  step?: ReturnType<typeof setTimeout>;
}

let nextId = 0;

/** The toasts on screen and their timers. Works without React. */
export function createToastQueue() {
  let stack: ToastStack = [];
  const { subscribe, notify } = createBus();
  const countdowns = new Map<string, Countdown>();
  const exits = new Map<string, ReturnType<typeof setTimeout>>();

  function replace(next: ToastStack) {
    stack = next;
    notify();
  }

  function forget(id: string) {
    clearTimeout(countdowns.get(id)?.step);
    countdowns.delete(id);
    clearTimeout(exits.get(id));
    exits.delete(id);
  }

  function remove(id: string) {
    forget(id);
    replace(removeToast(stack, id));
  }

  function dismiss(id: string) {
    const toast = stack.find((candidate) => candidate.id === id);
    if (!toast || toast.exiting) {
      return;
    }
    forget(id);
    if (!shouldAnimateExit(readMotionPreferences())) {
      remove(id);
      return;
    }
    replace(markToastExiting(stack, id));
    exits.set(id, setTimeout(remove, EXIT_LIMIT_MS, id));
  }

  function countDown(id: string, countdown: Countdown) {
    const waited = Math.min(STEP_MS, countdown.remainingMs);
    countdown.step = setTimeout(() => {
      countdown.remainingMs -= waited;
      if (countdown.remainingMs <= 0) {
        dismiss(id);
      } else {
        countDown(id, countdown);
      }
    }, waited);
  }

  function resume(id: string) {
    const countdown = countdowns.get(id);
    if (countdown) {
      clearTimeout(countdown.step);
      countDown(id, countdown);
    }
  }

  return {
    /** Includes those that there is no room for. */
    getStack: () => stack,
    hasLasting: () => stack.some(({ durationMs, exiting }) => durationMs === Number.POSITIVE_INFINITY && !exiting),
    subscribe,
    add(variant: ToastVariant, message: ReactNode, options: ToastOptions = {}) {
      const id = `toast-${nextId++}`;
      const before = stack;
      const next = addToast(stack, { ...options, variant, message }, id);
      for (const toast of before) {
        if (!next.includes(toast)) {
          forget(toast.id);
        }
      }
      replace(next);
      const shown = selectShownToasts(next);
      for (const toast of next) {
        if (!shown.includes(toast)) {
          // The pointer may have rested on it, and can't leave it any more.
          resume(toast.id);
        }
      }
      const remainingMs = next.at(-1)?.durationMs ?? 0;
      if (remainingMs <= 0) {
        dismiss(id);
        return id;
      }
      if (Number.isFinite(remainingMs)) {
        const countdown: Countdown = { remainingMs };
        countdowns.set(id, countdown);
        countDown(id, countdown);
      }
      return id;
    },
    dismiss,
    remove,
    clear() {
      for (const { id } of stack) {
        remove(id);
      }
    },
    dismissErrors() {
      for (const { id } of stack.filter((toast) => toast.variant === "error" && isPassing(toast))) {
        dismiss(id);
      }
    },
    pause(id: string) {
      clearTimeout(countdowns.get(id)?.step);
    },
    resume,
    /** Stops all timers and leaves the toasts on screen. */
    stop() {
      for (const id of [...countdowns.keys(), ...exits.keys()]) {
        forget(id);
      }
    },
  };
}

export type ToastQueue = ReturnType<typeof createToastQueue>;
