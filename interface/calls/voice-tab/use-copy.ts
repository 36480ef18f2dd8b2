import { copyTextToClipboard } from "../../base/clipboard";
import { t } from "../../base/i18n";
import { useToast } from "../../kit/toasts/toast-provider";

/** Copies a text and shows whether that worked. */
export function useCopy(): (text: string, copiedMessage: string) => void {
  const { toast } = useToast();
  return (text, copiedMessage) =>
    void copyTextToClipboard(text).then(
      () => toast.success(copiedMessage),
      () => toast.error(t("Could not copy to clipboard.")),
    );
}
