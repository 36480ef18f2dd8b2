import { useCallback } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { t } from "../../base/i18n";
import { watchAccount } from "../../data/write-queue";
import { useToast } from "./toast-provider";

/**
 * Returns a function that awaits a write and shows the result as a toast. The texts are English. It resolves to whether
 * the write succeeded and the account is still the same.
 */
export function useReportedWrite() {
  const { toast } = useToast();
  return useCallback(
    async (write: () => Promise<unknown>, { done, failed }: { done?: string; failed: string }): Promise<boolean> => {
      const isSameAccount = watchAccount();
      try {
        await write();
      } catch (failure) {
        toast.error(resolveErrorMessage(failure, failed));
        return false;
      }
      if (done) {
        toast.success(t(done));
      }
      return isSameAccount();
    },
    [toast],
  );
}
