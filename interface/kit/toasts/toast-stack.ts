import type { ReactNode } from "react";

export type ToastVariant = "success" | "error" | "info";

export interface ToastAction {
  label: string;
  onClick: () => void;
  /** Lets the shortcut for undoing run the action. */
  undoes?: boolean;
}

export interface ToastOptions {
  /** With `Infinity`, the toast stays until it is closed, and counts as unsaved work until then. */
  durationMs?: number;
  action?: ToastAction;
}

export interface Toast {
  id: string;
  variant: ToastVariant;
  message: ReactNode;
  action?: ToastAction;
  durationMs: number;
  exiting: boolean;
}

export type ToastStack = readonly Toast[];

export const MAX_TOASTS = 4;
export const DEFAULT_DURATION_MS: Readonly<Record<ToastVariant, number>> = { success: 6000, error: 8000, info: 6000 };
export const TOAST_EXIT_MS = 250;

interface ToastInput extends ToastOptions {
  variant: ToastVariant;
  message: ReactNode;
}

/** Others may be the only hint at a typed text. */
export const isPassing = ({ action, durationMs }: Toast): boolean => !action && Number.isFinite(durationMs);

const repeats = (toast: Toast, { variant, message }: ToastInput) =>
  variant !== "success" && toast.variant === variant && toast.message === message && isPassing(toast);

/** Takes the oldest that match out of a stack that is too high. The newest always stays. */
const makeRoom = (stack: ToastStack, canGo: (toast: Toast) => boolean): ToastStack => {
  const surplus = new Set(
    stack
      .slice(0, -1)
      .filter(canGo)
      .slice(0, Math.max(0, stack.length - MAX_TOASTS)),
  );
  return stack.filter((toast) => !surplus.has(toast));
};

/**
 * If there are too many toasts, the oldest without an action are removed. Those with one stay for their time, because
 * they may be the only way back to a text or a deleted item, and so do errors. The same message is only shown once, but
 * each success has its own.
 */
export const addToast = (stack: ToastStack, input: ToastInput, id: string): ToastStack =>
  makeRoom(
    [
      ...stack.filter((toast) => !repeats(toast, input)),
      { ...input, id, durationMs: input.durationMs ?? DEFAULT_DURATION_MS[input.variant], exiting: false },
    ],
    ({ action, variant, exiting }) => exiting || (!action && variant !== "error"),
  );

/**
 * The toasts that there is room for. The others come back when there is room again. An "Undo" waits first, since its
 * shortcut still reaches it.
 */
export const selectShownToasts = (stack: ToastStack): ToastStack =>
  makeRoom(
    makeRoom(stack, ({ action }) => action?.undoes === true),
    () => true,
  );

export const removeToast = (stack: ToastStack, id: string): ToastStack => stack.filter((toast) => toast.id !== id);

export const markToastExiting = (stack: ToastStack, id: string): ToastStack =>
  stack.map((toast) => (toast.id === id ? { ...toast, exiting: true } : toast));

export const isToastMotionEvent = (animationName: string): boolean => animationName.includes("toast-exit");
