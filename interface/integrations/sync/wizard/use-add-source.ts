import { upsertById } from "@shared/common/upsert";
import { useState } from "react";
import { resolveErrorMessage } from "../../../base/error-messages";
import { useLifeContext } from "../../../data/life-context";
import { createSubmitLock } from "../../../kit/fields/submit-lock";
import { useToast } from "../../../kit/toasts/toast-provider";
import { useWrite, type Write } from "../../../kit/use-write";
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
  const [lock] = useState(createSubmitLock);
  const { run, error, dismissError } = useWrite(open);
  const firstImport = useFirstImport(tool, teamId, run);

  async function create(chosen: SyncSource) {
    const mapped = mapping.submit();
    if (!mapped) {
      setStep("mapping");
      return;
    }
    if (!lock.tryAcquire()) {
      return;
    }
    setSaving(true);
    const { lifeContext, ...others } = rules;
    const send = () =>
      data.bindings.write({
        only: { teamId },
        send: () =>
          requests.createBinding(teamId, {
            source: chosen,
            rules: { ...others, ...(teamId === null && { lifeContext }) },
            mapping: mapped,
          }),
        commit: upsertById,
      });
    await run(send, {
      failed: texts.createFailure,
      showFailure(failure) {
        const isOfMapping = mapping.showRefusal(failure);
        if (isOfMapping) {
          setStep("mapping");
        }
        return isOfMapping;
      },
      onDone(binding, isStillHere) {
        if (isStillHere) {
          setStep("import");
          void firstImport.preview(binding, false);
        }
      },
    });
    lock.release();
    setSaving(false);
  }

  return {
    step,
    source,
    mapping,
    rules,
    isSaving,
    error: error ?? firstImport.previewError,
    firstImport,
    setRules,
    select(chosen: SyncSource) {
      setSource(chosen);
      dismissError();
    },
    next() {
      dismissError();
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
      dismissError();
      setStep(step === "rules" ? "mapping" : "source");
    },
  };
}

export type AddSource = ReturnType<typeof useAddSource>;

function useFirstImport(tool: SyncTool, teamId: string | null, write: Write) {
  const { texts, requests, data } = tool;
  const { toast } = useToast();
  const [previewError, setPreviewError] = useState<string | null>(null);
  const [binding, setBinding] = useState<SyncBinding | null>(null);
  const [shown, setShown] = useState<ImportPreview | null>(null);
  const [isLoading, setLoading] = useState(false);
  const [includeCompleted, setIncludeCompleted] = useState(false);
  const [isImporting, setImporting] = useState(false);
  const [result, setResult] = useState<ImportResult | null>(null);

  async function preview(of: SyncBinding, withCompleted: boolean) {
    setBinding(of);
    setLoading(true);
    setPreviewError(null);
    setIncludeCompleted(withCompleted);
    try {
      setShown(await requests.previewImport(teamId, of.id, withCompleted));
    } catch (failure) {
      // Load the preview again, because the import would now include other tasks.
      setIncludeCompleted(includeCompleted);
      setPreviewError(resolveErrorMessage(failure, "Could not preview the import"));
    } finally {
      setLoading(false);
    }
  }

  return {
    shown,
    previewError,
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
      setImporting(true);
      setPreviewError(null);
      await write(() => requests.runImport(teamId, binding.id, includeCompleted), {
        failed: texts.importFailure,
        onDone(imported) {
          setResult(imported);
          toast.success(importResultMessage(tool, imported));
        },
      });
      setImporting(false);
      // Without an answer, the binding may have been created anyway.
      data.bindings.outdate({ teamId });
    },
  };
}
