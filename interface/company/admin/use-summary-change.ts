import type { ResourceWrite } from "../../data/resource";
import { useToast } from "../../kit/toasts/toast-provider";
import { useWrite } from "../../kit/use-write";
import { type CompanySummary, companySummary } from "../summary";

/** Saves a change of the company at once. Errors are returned in `error`, or shown as a toast if the panel was left. */
export function useSummaryChange(rootTeamId: string) {
  const { toast } = useToast();
  const { run, error, dismissError } = useWrite();

  const save = <Answer>(write: ResourceWrite<string, CompanySummary, Answer>, successMessage: string) =>
    run(() => companySummary.write({ ...write, only: rootTeamId }), {
      onDone() {
        companySummary.outdate(rootTeamId);
        toast.success(successMessage);
      },
    });

  return { save, error, clearError: dismissError };
}
