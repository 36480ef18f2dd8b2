/*
 * Lets the user report a subject with a reason and details. The form is one state object that also
 * holds the draft it belongs to, and edits are merged into it by `change`. `submit` builds the
 * request, checks the details, and sends it with `reportOnce` inside `useWrite`. A failure comes
 * back into the same form as error texts, so what the user typed is kept.
 */
import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { msg } from "@shared/i18n/msg";
import {
  buildContentReportRequest,
  CONTENT_REPORT_DETAILS_MAX,
  CONTENT_REPORT_REASON_LABELS,
  CONTENT_REPORT_SUBJECT_TYPE_LABELS,
  type ContentReportDraft,
  contentReportReasonSchema,
  createContentReportRequestSchema,
  defaultReasonForSubjectType,
} from "@shared/support/reports";
import { resolveReportSubmitErrorState } from "@shared/support/submit-error";
import { useState } from "react";
import { useTranslation } from "../../../base/i18n";
import { inSentence } from "../../../base/in-sentence";
import { useTrustSafety } from "../../../core/trust-safety/context";
import { Button } from "../../../kit/button";
import { ModalShell } from "../../../kit/dialog/modal-shell";
import { FormAlert } from "../../../kit/fields/form-alert";
import { FormField } from "../../../kit/fields/form-field";
import { TextArea } from "../../../kit/fields/text-area";
import { isSubmitShortcut } from "../../../kit/form-dialog/submit-shortcut";
import { AppSelect } from "../../../kit/menus/app-select";
import { useWrite } from "../../../kit/use-write";
import { reportOnce } from "./report-once";

/**
 * The labels stay untranslated here, because this runs once when the module loads. They are
 * translated during render, in the language of that moment.
 */
export const REASON_SELECT_OPTIONS = contentReportReasonSchema.options.map((value) => ({
  value,
  label: CONTENT_REPORT_REASON_LABELS[value],
}));

interface ReportErrors {
  general?: string;
  reason?: string;
  details?: string;
}

const NO_ERRORS: ReportErrors = {};

/**
 * The draft's own reason wins; without one, the type of the subject decides. Keeping `draft` in
 * the form allows the comparison that resets it.
 */
const blankForm = (draft: ContentReportDraft) => ({
  draft,
  reason: draft.reason ?? defaultReasonForSubjectType(draft.subjectType),
  details: "",
  errors: NO_ERRORS,
});

interface ReportContentDialogProps {
  open: boolean;
  draft: ContentReportDraft;
  onExited?: () => void;
}

export function ReportContentDialog({ draft, ...dialog }: ReportContentDialogProps) {
  const { t } = useTranslation();
  const { run } = useWrite(dialog.open);
  const { closeReport } = useTrustSafety();
  const [submitting, setSubmitting] = useState(false);
  const [form, setForm] = useState(() => blankForm(draft));
  // Setting state during render makes React start over before it shows anything, so text typed for
  // one subject doesn't appear under another. The new form holds the new draft, which makes the
  // condition false on the next pass and ends the loop. The comparison is by identity, so an equal
  // but new draft object also clears the form.
  if (form.draft !== draft) {
    setForm(blankForm(draft));
  }
  const { reason, details, errors } = form;
  const change = (part: Partial<typeof form>) => setForm((before) => ({ ...before, ...part }));

  async function submit() {
    const request = buildContentReportRequest(draft, reason, details);
    // Looks only for a problem with the details, such as a missing text that the chosen reason
    // requires. Issues on other paths don't stop the submission here.
    const lack = createContentReportRequestSchema
      .safeParse(request)
      .error?.issues.find(({ path }) => path[0] === "details");
    // Replaces the whole `errors` object, so messages from the last attempt disappear even if the
    // check passes.
    change({ errors: { details: lack?.message } });
    // The keyboard shortcut calls `submit` directly and not through the button, so the button's
    // loading state alone wouldn't prevent a second submission.
    if (lack || submitting) {
      return;
    }
    setSubmitting(true);
    await run(() => reportOnce(request), {
      done: msg("Report submitted"),
      // Closes only if the write reports that the dialog is still here, so a late answer doesn't
      // close a report opened since.
      onDone: (_, isStillHere) => isStillHere && closeReport(),
      typed: details,
      showFailure(failure) {
        const { toastMessage, bannerMessage, fieldErrors } = resolveReportSubmitErrorState(
          normalizeAuthIpcError(failure),
        );
        // In this block `reason` and `details` are error texts and hide the form values of the
        // same names. The rest belongs to fields that the form doesn't show.
        const { reason, details, ...ofNoField } = fieldErrors;
        // An error without a visible field would be lost, so the first one goes to the banner if
        // there is no banner message. With errors for `details` and for a field not shown, the
        // first appears under the text area and the second in the banner.
        change({ errors: { reason, details, general: bannerMessage ?? Object.values(ofNoField)[0] } });
        // True if there is no toast text, which means that the errors set above are the whole
        // message.
        return toastMessage === null;
      },
    });
    setSubmitting(false);
  }

  return (
    <ModalShell
      {...dialog}
      title={t("Report {{subject}}", {
        subject: inSentence(t(CONTENT_REPORT_SUBJECT_TYPE_LABELS[draft.subjectType])),
      })}
      isDirty={details.trim() !== ""}
      onClose={closeReport}
      onSubmit={() => void submit()}
      onKeyDown={(event) => isSubmitShortcut(event) && void submit()}
      banner={errors.general && <FormAlert variant="error" message={t(errors.general)} />}
      footer={
        <>
          <Button disabled={submitting} onClick={closeReport}>
            {t("Cancel")}
          </Button>
          <Button type="submit" variant="primary" loading={submitting}>
            {t("Submit report")}
          </Button>
        </>
      }
    >
      <FormField label={t("Reason")} error={errors.reason && t(errors.reason)}>
        <AppSelect
          aria-label={t("Report reason")}
          searchable={false}
          options={REASON_SELECT_OPTIONS.map(({ value, label }) => ({ value, label: t(label) }))}
          value={reason}
          onChange={(value) => change({ reason: contentReportReasonSchema.parse(value) })}
        />
      </FormField>
      <FormField
        label={t("Details")}
        hint={reason === "other" ? t("Required for Other") : t("Optional")}
        error={errors.details && t(errors.details)}
      >
        <TextArea
          className="ui-input"
          rows={4}
          maxLength={CONTENT_REPORT_DETAILS_MAX}
          value={details}
          readOnly={submitting}
          onChange={(event) => change({ details: event.target.value })}
        />
      </FormField>
    </ModalShell>
  );
}
