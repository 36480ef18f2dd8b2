import { useState } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { useIsOnScreen } from "../../base/use-is-on-screen";
import type { ResourceWrite } from "../../data/resource";
import { watchAccount } from "../../data/write-queue";
import { useToast } from "../../kit/toasts/toast-provider";
import { type CompanySummary, companySummary } from "../summary";

/** Saves a change of the company at once. Errors are returned in `error`, or shown as a toast if the panel was left. */
export function useSummaryChange(rootTeamId: string) {
  const { toast } = useToast();
  const [error, setError] = useState<string | null>(null);
  const isOnScreen = useIsOnScreen();

  async function save<Answer>(write: ResourceWrite<string, CompanySummary, Answer>, successMessage: string) {
    const isSameAccount = watchAccount();
    setError(null);
    try {
      await companySummary.write({ ...write, only: rootTeamId });
      if (isSameAccount()) {
        companySummary.outdate(rootTeamId);
        toast.success(successMessage);
      }
    } catch (failure) {
      if (isSameAccount()) {
        (isOnScreen.current ? setError : toast.error)(resolveErrorMessage(failure));
      }
    }
  }

  return { save, error, clearError: () => setError(null) };
}
