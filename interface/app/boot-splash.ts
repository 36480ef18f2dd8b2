import { msg } from "@shared/i18n/msg";
import { t } from "../base/i18n";

export const BOOT_EXIT_MS = 480;
export const BOOT_HANDOFF_SETTLE_MS = 80;
export const BOOT_MIN_SPLASH_MS = 300;
export const BOOT_MAX_SPLASH_MS = 12_000;
export const BOOT_SPLASH_SLOW_AFTER_MS = 3000;
export const APP_SHELL_SKELETON_DELAY_MS = BOOT_SPLASH_SLOW_AFTER_MS;

const PROGRESS_TICK_MS = 400;

export const BOOT_SESSION_STATUS_STEPS = [
  { fromMs: 0, message: msg("Opening Tarnivex…") },
  { fromMs: 2000, message: msg("Signing you in…") },
  { fromMs: 4500, message: msg("Restoring your workspace…") },
  { fromMs: 7500, message: msg("Still connecting — hang on…") },
] as const;

let dismissal: Promise<void> | null = null;
let sessionStartedAt: number | null = null;

/** Later calls do nothing. */
export function markBootSessionStarted(startedAt: number): void {
  sessionStartedAt ??= startedAt;
}

export const getBootSessionElapsedMs = (now = Date.now()): number => Math.max(0, now - (sessionStartedAt ?? now));

const findSplash = () => document.getElementById("boot-splash");
const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));
const nextFrame = () => new Promise<void>((resolve) => requestAnimationFrame(() => resolve()));

export const isBootSplashVisible = (): boolean => findSplash() !== null;

export function resolveBootSessionStatusMessage(elapsedMs: number): string {
  return (BOOT_SESSION_STATUS_STEPS.findLast(({ fromMs }) => fromMs <= elapsedMs) ?? BOOT_SESSION_STATUS_STEPS[0])
    .message;
}

export const shouldMarkBootSplashSlow = (elapsedMs: number): boolean => elapsedMs >= BOOT_SPLASH_SLOW_AFTER_MS;

/** Takes the English text and translates it. */
export function setBootSplashStatus(message: string): void {
  const status = findSplash()?.querySelector(".boot-status");
  if (status) {
    status.textContent = t(message);
  }
}

/** Used at the first start after an update. */
export function syncBootSplashUpdating(version: string): void {
  const splash = findSplash();
  const tagline = splash?.querySelector(".boot-tagline");
  const status = splash?.querySelector(".boot-status");
  if (splash && tagline && status) {
    splash.dataset.boot = "updating";
    clearBootSplashSlowFlag(splash);
    tagline.textContent = t("Updating Tarnivex");
    status.textContent = `Installing version ${version}. This may take a moment.`;
  }
}

export function clearBootSplashSlowFlag(splash = findSplash()): void {
  delete splash?.dataset.slow;
}

/** Shows the progress of restoring the session until the returned function is called. */
export function startBootSplashSessionProgress(): () => void {
  const startedAt = Date.now();
  markBootSessionStarted(startedAt);
  setBootSplashStatus(resolveBootSessionStatusMessage(0));
  const ticker = setInterval(() => {
    const elapsed = Date.now() - startedAt;
    setBootSplashStatus(resolveBootSessionStatusMessage(elapsed));
    const splash = findSplash();
    if (splash && shouldMarkBootSplashSlow(elapsed)) {
      splash.dataset.slow = "true";
    }
  }, PROGRESS_TICK_MS);
  return () => {
    clearInterval(ticker);
    clearBootSplashSlowFlag();
  };
}

/** Resolves when the splash is gone. If the page's own script is already removing it, that is at once. */
export function dismissBootSplash(): Promise<void> {
  const splash = findSplash();
  if (dismissal || !splash || splash.dataset.exiting === "true") {
    return dismissal ?? Promise.resolve();
  }
  dismissal = fadeOut(splash).finally(() => {
    dismissal = null;
  });
  return dismissal;
}

async function fadeOut(splash: HTMLElement): Promise<void> {
  splash.ariaBusy = "false";
  clearBootSplashSlowFlag(splash);
  await nextFrame();
  splash.dataset.exiting = "true";
  await wait(BOOT_EXIT_MS);
  await nextFrame();
  splash.remove();
}

/** Waits two frames and a moment, so that the screen below has been painted. */
export async function handoffAndDismissBootSplash(): Promise<void> {
  if (!isBootSplashVisible()) {
    return;
  }
  await nextFrame();
  await nextFrame();
  await wait(BOOT_HANDOFF_SETTLE_MS);
  await dismissBootSplash();
}

export function scheduleBootHandoff(): void {
  void handoffAndDismissBootSplash();
}

export async function waitRemainingBootMinDuration(
  startedAt: number,
  { skipMinimum = false }: { skipMinimum?: boolean } = {},
): Promise<void> {
  const remaining = startedAt + BOOT_MIN_SPLASH_MS - Date.now();
  if (!skipMinimum && remaining > 0) {
    await wait(remaining);
  }
}
