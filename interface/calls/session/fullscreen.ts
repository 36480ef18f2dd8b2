/** Dialogs and toasts are drawn outside the stage, which hides them while it fills the screen. */
export function leaveFullscreen(): void {
  if (document.fullscreenElement) {
    // It has ended by itself meanwhile.
    document.exitFullscreen().catch(() => {});
  }
}
