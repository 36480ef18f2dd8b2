import type { ReactNode } from "react";

export type ToastVariant = "success" | "error" | "info";

export interface ToastAction {
  label: string;
  onClick: () => void;
  /** Lets the shortcut for undoing run the action. */
  undoes?: boolean;
}

export interface ToastOptions {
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

const repeats = (toast: Toast, { variant, message }: ToastInput) =>
  variant === "error" && toast.variant === variant && toast.message === message && !toast.action;

/** If there are too many toasts, the oldest is removed. The same error is only shown once. */
export const addToast = (stack: ToastStack, input: ToastInput, id: string): ToastStack =>
  [
    ...stack.filter((toast) => !repeats(toast, input)),
    { ...input, id, durationMs: input.durationMs ?? DEFAULT_DURATION_MS[input.variant], exiting: false },
  ].slice(-MAX_TOASTS);

export const removeToast = (stack: ToastStack, id: string): ToastStack => stack.filter((toast) => toast.id !== id);

export const markToastExiting = (stack: ToastStack, id: string): ToastStack =>
  stack.map((toast) => (toast.id === id ? { ...toast, exiting: true } : toast));

export const isToastMotionEvent = (animationName: string): boolean => animationName.includes("toast-exit");
