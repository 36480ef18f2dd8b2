import {
  isSupportTicketBodyLengthValid,
  isSupportTicketSubjectLengthValid,
  SUPPORT_TICKET_CATEGORY_LABELS,
} from "@shared/support/ticket-rules";
import {
  SUPPORT_TICKET_BODY_MAX,
  SUPPORT_TICKET_SUBJECT_MAX,
  supportTicketCategorySchema,
} from "@shared/support/tickets";
import { useId, useRef, useState } from "react";
import type { SupportIncident } from "../../app/support-error-prefill";
import { useTranslation } from "../../base/i18n";
import { useFocusOnMount } from "../../base/use-focus-on-mount";
import { Button } from "../../kit/button";
import { RelativeTime } from "../../kit/dates/relative-time";
import { ModalShell } from "../../kit/dialog/modal-shell";
import { Checkbox } from "../../kit/fields/checkbox";
import { FormAlert } from "../../kit/fields/form-alert";
import { FormField } from "../../kit/fields/form-field";
import { isCreateFormDirty } from "../../kit/fields/forms";
import { TextArea } from "../../kit/fields/text-area";
import type { Form } from "../../kit/fields/use-form";
import { AppSelect } from "../../kit/menus/app-select";
import { RdIcon } from "../../kit/rd-icon";
import { useFileDrop } from "../../kit/use-file-drop";
import { SupportAttachmentPicker } from "../../support/attachment-picker";
import { mergeSupportAttachmentFiles } from "../../support/attachments";
import { resolveSupportBodyLengthState, SupportBodyLengthMeter } from "../../support/body-length-meter";
import { composeSupportTicketBody, type NewTicket } from "./new-ticket";
import { type NewTicketOptions, useNewTicketForm } from "./use-new-ticket-form";
import "./create-ticket-dialog.css";

const CATEGORY_OPTIONS = supportTicketCategorySchema.options.map((value) => ({
  value,
  label: SUPPORT_TICKET_CATEGORY_LABELS[value],
}));

export function CreateSupportTicketDialog({ onClose, ...options }: NewTicketOptions & { onClose: () => void }) {
  const { t } = useTranslation();
  const form = useNewTicketForm(options);
  const { subject, body, incident, files, includeLog } = form.values;
  const composedLength = composeSupportTicketBody(body, incident).length;
  const canSubmit =
    isSupportTicketSubjectLengthValid(subject.trim().length) && isSupportTicketBodyLengthValid(composedLength);
  const error = form.errors.subject || form.errors.body ? form.error : form.firstError;
  return (
    <ModalShell
      wide
      open={options.open}
      title={t("New support request")}
      banner={error && <FormAlert variant="error" message={error} />}
      isDirty={isCreateFormDirty([subject, body]) || files.length > 0 || incident !== null}
      onClose={onClose}
      onSubmit={() => canSubmit && void form.submit()}
      footer={
        <>
          <Checkbox
            label={t("Attach app diagnostics")}
            checked={includeLog}
            onChange={({ target }) => form.set({ includeLog: target.checked })}
          />
          <Button variant="ghost" disabled={form.isSaving} onClick={onClose}>
            {t("Cancel")}
          </Button>
          <Button type="submit" variant="primary" loading={form.isSaving} disabled={!canSubmit}>
            {t("Send request")}
          </Button>
        </>
      }
    >
      <NewTicketFields form={form} composedLength={composedLength} />
    </ModalShell>
  );
}

function NewTicketFields({ form, composedLength }: { form: Form<NewTicket>; composedLength: number }) {
  const { t } = useTranslation();
  const { category, body, incident, files } = form.values;
  const subjectInput = useRef<HTMLInputElement>(null);
  useFocusOnMount(subjectInput, true);
  const meterId = useId();
  const [wasBodyLeft, setBodyLeft] = useState(false);
  const length = resolveSupportBodyLengthState({
    typedLength: body.length,
    validatedLength: composedLength,
    showErrors: wasBodyLeft,
  });

  const [attachmentError, setAttachmentError] = useState<string | null>(null);
  const { isOver, dropProps } = useFileDrop({
    disabled: form.isSaving,
    onFiles(dropped) {
      const merged = mergeSupportAttachmentFiles(files, dropped);
      form.set({ files: merged.files ?? files });
      setAttachmentError(merged.error);
    },
  });
  if (form.isSaving && attachmentError) {
    setAttachmentError(null);
  }

  return (
    <div className="new-ticket" {...dropProps}>
      <div className="new-ticket__first-row">
        <FormField label={t("Topic")}>
          <AppSelect
            options={CATEGORY_OPTIONS}
            value={category}
            onChange={(value) => form.set({ category: supportTicketCategorySchema.parse(value) })}
          />
        </FormField>
        <FormField label={t("Subject")} error={form.errors.subject}>
          <input
            {...form.text("subject")}
            ref={subjectInput}
            className="ui-input"
            placeholder={t("Calendar sync stopped")}
            maxLength={SUPPORT_TICKET_SUBJECT_MAX}
          />
        </FormField>
      </div>
      <div>
        <FormField label={t("What happened?")} error={form.errors.body}>
          <TextArea
            {...form.text("body")}
            className="ui-input"
            rows={4}
            placeholder={t("Steps to reproduce, what you expected, and what you saw.")}
            maxLength={SUPPORT_TICKET_BODY_MAX}
            aria-describedby={meterId}
            aria-invalid={length.invalid}
            onBlur={() => setBodyLeft(true)}
          />
        </FormField>
        <SupportBodyLengthMeter id={meterId} state={length} />
      </div>
      {incident && <SupportIncidentPreview incident={incident} />}
      <div className="new-ticket__files">
        <SupportAttachmentPicker
          files={files}
          error={attachmentError}
          disabled={form.isSaving}
          onChange={(chosen) => form.set({ files: chosen })}
          onValidationError={setAttachmentError}
        />
      </div>
      {isOver && (
        <div className="new-ticket__drop" aria-hidden="true">
          <RdIcon name="clip" />
          {t("Drop files to attach")}
        </div>
      )}
    </div>
  );
}

function SupportIncidentPreview({ incident: { errorMessage, viewPath, occurredAt } }: { incident: SupportIncident }) {
  const { t } = useTranslation();
  return (
    <section className="new-ticket__incident" aria-label={t("Attached error details")}>
      <h3>{t("Attached error details")}</h3>
      <p>{t("Included with your ticket. Not part of the message above.")}</p>
      <dl>
        <dt>{t("Error")}</dt>
        <dd>{errorMessage}</dd>
        {viewPath && (
          <>
            <dt>{t("View", { context: "page" })}</dt>
            <dd>{viewPath}</dd>
          </>
        )}
        {occurredAt && (
          <>
            <dt>{t("When")}</dt>
            <dd>
              <RelativeTime iso={occurredAt} />
            </dd>
          </>
        )}
      </dl>
    </section>
  );
}
