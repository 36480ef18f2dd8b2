import { useState } from "react";
import type { FailureResult } from "../../data/failure-result";
import { useStillShown } from "../dialog/use-still-shown";
import { createSubmitLock } from "../fields/submit-lock";
import { useToast } from "../toasts/toast-provider";
import type { LinkCheck } from "./link-check";

export type LinkAddResult = { ok: true } | FailureResult;

interface LinkFieldOptions {
  check: (value: string) => LinkCheck;
  /** Stands in for the error of an invalid text until the field is left. */
  invalidHint?: string;
  /** Never rejects. */
  add: (url: string) => Promise<LinkAddResult>;
  /** These failures of a pasted link stand under the field; all others in the banner. */
  isFieldError: (code: string) => boolean;
  onAdded: () => void;
}

export type LinkFieldState = ReturnType<typeof useLinkField>;

/** The state of a dialog in which a link is pasted, or picked from a list. Hand it to a `LinkField`. */
export function useLinkField({ check, invalidHint, add, isFieldError, onAdded }: LinkFieldOptions) {
  const [value, setText] = useState("");
  const [touched, setTouched] = useState(false);
  const [busy, setBusy] = useState(false);
  const [fieldError, setFieldError] = useState<string | null>(null);
  const [failure, setFailure] = useState<FailureResult | null>(null);
  // Once it has arrived, the link would count as its own duplicate while the dialog fades.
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
    // Closed on the way, it must not close the dialog that was opened since, nor fail unseen.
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
    setCheckWhenSent(null);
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
    /** The last failure that didn't go to the field. */
    failure,
    canSubmit: checked.canSubmit && !busy,
    submit() {
      const { url, canSubmit } = checked;
      setTouched(true);
      if (canSubmit && url !== null) {
        void run(() => add(url), true);
      }
    },
    /** Adds something that was picked instead of pasted. */
    pick: (send: () => Promise<LinkAddResult>) => void run(send, false),
    clearFeedback,
    /** For a field that stays, and takes the next link. What was typed since the last one was sent is kept. */
    reset() {
      setText((current) => (current === value ? "" : current));
      setTouched(false);
      setCheckWhenSent(null);
    },
  };
}

/** The service may have words of its own for the link. */
const linkFieldMessage = ({ details, message }: Pick<FailureResult, "details" | "message">): string =>
  typeof details?.url === "string" && details.url !== "" ? details.url : message;
