import { copyTextToClipboard } from "../../base/clipboard";
import { t } from "../../base/i18n";
import type { useToast } from "./toast-provider";
import type { ToastOptions } from "./toast-stack";

const UNSENT_TEXT_OFFER_MS = 60_000;

/** Options for a failure's toast that let the user copy a typed text which has no field to come back to. */
export function offerUnsentText(toast: ReturnType<typeof useToast>["toast"], text = ""): ToastOptions {
  const copy = () =>
    void copyTextToClipboard(text).then(
      () => toast.success(t("Text copied")),
      () => toast.error(t("Could not copy the text")),
    );
  return text.trim()
    ? { action: { label: t("Copy unsent text"), onClick: copy }, durationMs: UNSENT_TEXT_OFFER_MS }
    : {};
}
