import { upsertById } from "@shared/common/upsert";
import { useState } from "react";
import { resolveErrorMessage } from "../../../base/error-messages";
import { useLifeContext } from "../../../data/life-context";
import { watchAccount } from "../../../data/write-queue";
import { useStillShown } from "../../../kit/dialog/use-still-shown";
import { createSubmitLock } from "../../../kit/fields/submit-lock";
import { useToast } from "../../../kit/toasts/toast-provider";
import { importResultMessage } from "../results";
import type { ImportPreview, ImportResult, SyncBinding, SyncRules, SyncSource, SyncTool } from "../tool";
import { useMappingDraft } from "../use-mapping-draft";

export const ADD_STEPS = ["source", "mapping", "rules", "import"] as const;
type AddStep = (typeof ADD_STEPS)[number];

/**
 * The steps from selecting a source to its first import. Requests continue if the dialog is closed. Errors then appear
 * as toasts.
 */
export function useAddSource(tool: SyncTool, teamId: string | null, open: boolean) {
  const { texts, requests, data } = tool;
  const { context } = useLifeContext();
  const [step, setStep] = useState<AddStep>("source");
  const [source, setSource] = useState<SyncSource | null>(null);
  const mapping = useMappingDraft(tool, teamId);
  const [rules, setRules] = useState<SyncRules>({
    lifeContext: context,
    direction: "import_only",
    conflictPolicy: "newest_wins",
    projectId: null,
  });
  const [isSaving, setSaving] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [lock] = useState(createSubmitLock);
  const isStillShown = useStillShown(open);
  const { toast } = useToast();
  const fail = (message: string) => (isStillShown() ? setError(message) : toast.error(message));
  const firstImport = useFirstImport(tool, teamId, { setError, fail });

  async function create(chosen: SyncSource) {
    const mapped = mapping.submit();
    if (!mapped) {
      setStep("mapping");
      return;
    }
    if (!lock.tryAcquire()) {
      return;
    }
    const isSameAccount = watchAccount();
    setSaving(true);
    const { lifeContext, ...others } = rules;
    try {
      const binding = await data.bindings.write({
        only: { teamId },
        send: () =>
          requests.createBinding(teamId, {
            source: chosen,
            rules: { ...others, ...(teamId === null && { lifeContext }) },
            mapping: mapped,
          }),
        commit: upsertById,
      });
      if (isSameAccount() && isStillShown()) {
        setStep("import");
        void firstImport.preview(binding, false);
      }
    } catch (failure) {
      if (!isSameAccount()) {
        return;
      }
      if (isStillShown() && mapping.showRefusal(failure)) {
        setStep("mapping");
      } else {
        fail(resolveErrorMessage(failure, texts.createFailure));
      }
    } finally {
      lock.release();
      setSaving(false);
    }
  }

  return {
    step,
    source,
    mapping,
    rules,
    isSaving,
    error,
    firstImport,
    setRules,
    select(chosen: SyncSource) {
      setSource(chosen);
      setError(null);
    },
    next() {
      setError(null);
      if (step === "source" && source) {
        mapping.open(source.id);
        setStep("mapping");
      } else if (step === "mapping" && mapping.submit()) {
        setStep("rules");
      } else if (step === "rules" && source) {
        void create(source);
      }
    },
    back() {
      setError(null);
      setStep(step === "rules" ? "mapping" : "source");
    },
  };
}

export type AddSource = ReturnType<typeof useAddSource>;

interface ImportFailures {
  setError: (message: string | null) => void;
  fail: (message: string) => void;
}

function useFirstImport(tool: SyncTool, teamId: string | null, { setError, fail }: ImportFailures) {
  const { texts, requests, data } = tool;
  const { toast } = useToast();
  const [binding, setBinding] = useState<SyncBinding | null>(null);
  const [shown, setShown] = useState<ImportPreview | null>(null);
  const [isLoading, setLoading] = useState(false);
  const [includeCompleted, setIncludeCompleted] = useState(false);
  const [isImporting, setImporting] = useState(false);
  const [result, setResult] = useState<ImportResult | null>(null);

  async function preview(of: SyncBinding, withCompleted: boolean) {
    setBinding(of);
    setLoading(true);
    setError(null);
    setIncludeCompleted(withCompleted);
    try {
      setShown(await requests.previewImport(teamId, of.id, withCompleted));
    } catch (failure) {
      // Load the preview again, because the import would now include other tasks.
      setIncludeCompleted(includeCompleted);
      setError(resolveErrorMessage(failure, "Could not preview the import"));
    } finally {
      setLoading(false);
    }
  }

  return {
    shown,
    isLoading,
    includeCompleted,
    isImporting,
    result,
    preview,
    retry: () => binding && void preview(binding, includeCompleted),
    toggleCompleted: () => binding && void preview(binding, !includeCompleted),
    async run() {
      if (!binding || isImporting) {
        return;
      }
      const isSameAccount = watchAccount();
      setImporting(true);
      setError(null);
      try {
        const imported = await requests.runImport(teamId, binding.id, includeCompleted);
        if (isSameAccount()) {
          setResult(imported);
          toast.success(importResultMessage(tool, imported));
        }
      } catch (failure) {
        if (isSameAccount()) {
          fail(resolveErrorMessage(failure, texts.importFailure));
        }
      } finally {
        setImporting(false);
        // Without an answer, the binding may have been created anyway.
        data.bindings.outdate({ teamId });
      }
    },
  };
}
