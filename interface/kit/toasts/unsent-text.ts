import { copyTextToClipboard } from "../../base/clipboard";
import { t } from "../../base/i18n";
import type { useToast } from "./toast-provider";
import type { ToastOptions } from "./toast-stack";

const UNSENT_TEXT_OFFER_MS = 60_000;

/** Toast options that let the user copy a text that could not be sent and has no field any more. */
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
