import type { FormFieldErrors } from "@shared/errors/form-errors";
import { useInsertionEffect, useRef, useState } from "react";
import { mapApiErrorToFields } from "../../base/field-errors";
import { useLatest } from "../../base/use-latest";
import { isSameFormValue } from "./forms";
import { createSubmitLock } from "./submit-lock";

type Field<Values> = keyof Values & string;
type TextField<Values> = { [Name in Field<Values>]: string extends Values[Name] ? Name : never }[Field<Values>];

/** A message for each field that is wrong. One under `__general__` belongs to no field. */
export type FormProblems<Values> = Partial<Record<Field<Values> | "__general__", string | null | false>>;

export interface FormOptions<Values, Answer> {
  /** Left out by a form on a page. */
  open?: boolean;
  /** Read at each opening only. For another record, change the component's `key`. */
  initial: Values;
  /** Runs on submit, then with every change until the field passes. */
  check?: (values: Values) => FormProblems<Values>;
  /** These are also checked when they are left. */
  checkOnBlur?: readonly Field<Values>[];
  /** Gets the values as typed, and those that the form opened with or saved last. */
  submit: (values: Values, opened: Values) => Promise<Answer>;
  /** In English, for a failure that has no words of its own. */
  failureMessage?: string;
  /** Where the service names fields otherwise than the form does. */
  placeErrors?: (errors: FormFieldErrors) => FormFieldErrors;
  /** Not called once the form has been closed: what must follow every save belongs in `submit`. */
  onDone?: (answer: Answer) => void;
}

export type Form<Values extends object> = ReturnType<typeof useForm<Values, unknown>>;

/** The values, errors and saving of a form. A failed save leaves it as typed. */
export function useForm<Values extends object, Answer = void>(options: FormOptions<Values, Answer>) {
  const { open = true, initial, check, checkOnBlur, failureMessage, placeErrors = (errors) => errors } = options;
  const latest = useLatest(options);
  const [state, setState] = useState(() => openWith(initial));
  const { values, opened, lock, isSaving } = state;
  const update = (change: (current: FormState<Values>) => Partial<FormState<Values>>) =>
    setState((current) => (current.lock === lock ? { ...current, ...change(current) } : current));

  const findProblems = (checked: Values) => keepMessages(check?.(checked) ?? {});
  const problems = state.watched.length > 0 ? findProblems(values) : {};

  const [wasOpen, setWasOpen] = useState(open);
  if (open !== wasOpen) {
    setWasOpen(open);
    if (open) {
      setState(openWith(initial));
    }
  } else if (state.watched.some((field) => !problems[field])) {
    setState({ ...state, watched: state.watched.filter((field) => problems[field]) });
  }

  // Unlike other effects, an insertion effect outlasts the hiding of a kept page, whose form is still open.
  const openLock = useRef<FormState<Values>["lock"] | null>(null);
  useInsertionEffect(() => {
    openLock.current = open ? lock : null;
    return () => {
      openLock.current = null;
    };
  }, [open, lock]);

  function set(change: Partial<Values> | ((current: Values) => Partial<Values>)) {
    setState((current) => {
      const patch = typeof change === "function" ? change(current.values) : change;
      const corrected = Object.keys(current.refused).filter((field) => field in patch);
      return {
        ...current,
        values: { ...current.values, ...patch },
        refused: pickErrors(current.refused, (field) => !corrected.includes(field)),
        watched: [...current.watched, ...corrected],
      };
    });
  }

  /** Shows what is wrong with these fields, such as those of one step. True when nothing is. */
  function validate(fields: readonly Field<Values>[]): boolean {
    update(({ watched }) => ({ watched: [...watched, ...fields] }));
    const found = findProblems(values);
    return fields.every((field) => !found[field]);
  }

  /** `lastChange` is for a button that both sets a value and saves. */
  async function submit(lastChange?: Partial<Values>): Promise<void> {
    if (!open || !lock.tryAcquire()) {
      return;
    }
    const sent = { ...values, ...lastChange };
    const watched = Object.keys(findProblems(sent));
    const isValid = watched.length === 0;
    update((current) => ({ values: { ...current.values, ...lastChange }, watched, refused: {}, isSaving: isValid }));
    if (!isValid) {
      lock.release();
      return;
    }
    let answer: Answer;
    try {
      answer = await options.submit(sent, opened);
    } catch (failure) {
      update(() => ({ refused: placeErrors(mapApiErrorToFields(failure, failureMessage)), isSaving: false }));
      return;
    } finally {
      lock.release();
    }
    update(() => ({ opened: sent, isSaving: false }));
    if (openLock.current === lock) {
      latest.current.onDone?.(answer);
    }
  }

  const shown = { ...state.refused, ...pickErrors(problems, (field) => state.watched.includes(field)) };
  const errors: Partial<Record<Field<Values>, string>> = {};
  let error: string | null = null;
  for (const [field, message] of Object.entries(shown)) {
    if (isFieldOf(opened, field)) {
      errors[field] = message;
    } else {
      error ??= message;
    }
  }
  const isDirty = !isSameFormValue(values, opened);

  return {
    values,
    errors,
    /** What belongs to none of the form's fields. */
    error,
    /** For a form whose fields have no place for an error. */
    firstError: Object.values(shown).at(0) ?? null,
    isDirty,
    isSaving,
    set,
    validate,
    submit,
    /** Takes away the part of a failure that belongs to no field. */
    dismissError: () =>
      update(({ refused }) => ({ refused: pickErrors(refused, (field) => isFieldOf(opened, field)) })),
    /** Starts anew, as an opening does. */
    reset: (next?: Values) => setState(openWith(next ?? latest.current.initial)),
    /** The props of an input, or of a control that hands over the text itself. */
    text: <Name extends TextField<Values>>(field: Name) => ({
      value: values[field],
      onChange(typed: string | { target: { value: string } }) {
        const patch: Partial<Values> = {};
        set({ ...patch, [field]: typeof typed === "string" ? typed : typed.target.value });
      },
      ...(checkOnBlur?.includes(field) && { onBlur: () => void validate([field]) }),
    }),
    dialog: {
      isDirty,
      isSaving,
      error,
      onSubmit(event?: { preventDefault: () => void }) {
        event?.preventDefault();
        void submit();
      },
    },
  };
}

interface FormState<Values> {
  values: Values;
  opened: Values;
  /** The fields whose check has failed and not passed since. */
  watched: readonly string[];
  /** Why the last save failed. A field's message goes when the field changes. */
  refused: FormFieldErrors;
  isSaving: boolean;
  /** Each opening has its own, which also tells the answers of two openings apart. */
  lock: ReturnType<typeof createSubmitLock>;
}

const openWith = <Values>(values: Values): FormState<Values> => ({
  values,
  opened: values,
  watched: [],
  refused: {},
  isSaving: false,
  lock: createSubmitLock(),
});

const isFieldOf = <Values extends object>(values: Values, name: string): name is Field<Values> =>
  Object.hasOwn(values, name);

const pickErrors = (errors: FormFieldErrors, isKept: (field: string) => boolean): FormFieldErrors =>
  Object.fromEntries(Object.entries(errors).filter(([field]) => isKept(field)));

const keepMessages = (problems: object): FormFieldErrors =>
  Object.fromEntries(Object.entries(problems).filter(([, message]) => message));
