/** Ends fullscreen, which would hide dialogs and toasts. */
export function leaveFullscreen(): void {
  if (document.fullscreenElement) {
    // It may have ended in the meantime.
    document.exitFullscreen().catch(() => {});
  }
}
