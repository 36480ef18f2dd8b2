import { isServerUnreachableError } from "@shared/errors/connectivity";
import { useState } from "react";
import type { FailureResult } from "../../data/failure-result";
import { useStillShown } from "../dialog/use-still-shown";
import { createSubmitLock } from "../fields/submit-lock";
import { useToast } from "../toasts/toast-provider";
import type { LinkCheck } from "./link-check";

export type LinkAddResult = { ok: true } | FailureResult;

interface LinkFieldOptions {
  check: (value: string) => LinkCheck;
  /** Shown instead of an error until the user leaves the field. */
  invalidHint?: string;
  /** Never rejects. */
  add: (url: string) => Promise<LinkAddResult>;
  /** Whether an error belongs below the field. All others are shown in the banner. */
  isFieldError: (code: string) => boolean;
  onAdded: () => void;
}

export type LinkFieldState = ReturnType<typeof useLinkField>;

/** The state of a dialog in which a link is pasted or picked from a list. Pass the result to a `LinkField`. */
export function useLinkField({ check, invalidHint, add, isFieldError, onAdded }: LinkFieldOptions) {
  const [value, setText] = useState("");
  const [touched, setTouched] = useState(false);
  const [busy, setBusy] = useState(false);
  const [fieldError, setFieldError] = useState<string | null>(null);
  const [failure, setFailure] = useState<FailureResult | null>(null);
  // The check as it was when the link was sent. Otherwise the new link would be reported as a duplicate of itself while
  // the dialog fades out, or after its answer got lost.
  const [checkWhenSent, setCheckWhenSent] = useState<LinkCheck | null>(null);
  const [lock] = useState(createSubmitLock);
  const { toast } = useToast();
  const isStillShown = useStillShown();

  const checked = checkWhenSent ?? check(value);
  const { status, message } = checked;
  const atLimit = status === "limit";
  const error = fieldError ?? (status === "duplicate" || (status === "invalid" && touched) ? message : null);
  const hint = status === "ok" ? message : status === "invalid" ? invalidHint : null;

  function clearFeedback() {
    setFieldError(null);
    setFailure(null);
  }

  async function run(send: () => Promise<LinkAddResult>, fromField: boolean) {
    if (atLimit || !lock.tryAcquire()) {
      return;
    }
    setBusy(true);
    setCheckWhenSent({ ...checked, canSubmit: false });
    clearFeedback();
    const result = await send().finally(() => {
      lock.release();
      setBusy(false);
    });
    // The dialog was closed in the meantime. Don't close one that was opened since, and show errors elsewhere.
    if (!isStillShown()) {
      if (!result.ok) {
        toast.error(linkFieldMessage(result));
      }
      return;
    }
    if (result.ok) {
      onAdded();
      return;
    }
    setCheckWhenSent(isServerUnreachableError(result) ? checked : null);
    if (fromField && isFieldError(result.code)) {
      setFieldError(linkFieldMessage(result));
    } else {
      setFailure(result);
    }
  }

  return {
    value,
    setValue(text: string) {
      setText(text);
      setFieldError(null);
      setCheckWhenSent(null);
    },
    onBlur: () => setTouched(true),
    busy,
    atLimit,
    error,
    hint: error ? null : hint,
    banner: atLimit ? message : (failure?.message ?? null),
    /** The last error that isn't shown below the field. */
    failure,
    canSubmit: checked.canSubmit && !busy,
    submit() {
      const { url, canSubmit } = checked;
      setTouched(true);
      if (canSubmit && url !== null) {
        void run(() => add(url), true);
      }
    },
    /** Adds an item that was picked from a list instead of pasted. */
    pick: (send: () => Promise<LinkAddResult>) => void run(send, false),
    clearFeedback,
    /**
     * Makes the field ready for the next link, for forms that stay open. Text typed since the last one was sent is
     * kept.
     */
    reset() {
      setText((current) => (current === value ? "" : current));
      setTouched(false);
      setCheckWhenSent(null);
    },
  };
}

/** Prefers the service's own message for the link. */
const linkFieldMessage = ({ details, message }: Pick<FailureResult, "details" | "message">): string =>
  typeof details?.url === "string" && details.url !== "" ? details.url : message;
