import type { MeetingLink } from "@shared/productivity/task-links";
import { useTranslation } from "../../../base/i18n";
import { Button } from "../../../kit/button";
import { ModalShell, type ModalShellProps } from "../../../kit/dialog/modal-shell";
import { FormAlert } from "../../../kit/fields/form-alert";
import { LinkField } from "../../../kit/link-field/link-field";
import { type LinkAddResult, useLinkField } from "../../../kit/link-field/use-link-field";
import { isMeetingUrlFieldError, validateMeetingLinkInput } from "./model";

interface MeetingLinkModalProps extends Pick<ModalShellProps, "open" | "onClose" | "onExited"> {
  links: readonly MeetingLink[];
  onAdd: (url: string) => Promise<LinkAddResult>;
}

export function MeetingLinkModal({ links, onAdd, ...dialog }: MeetingLinkModalProps) {
  const { t } = useTranslation();
  const field = useLinkField({
    check: (value) => validateMeetingLinkInput(value, links),
    invalidHint: t("Paste the full https link."),
    add: onAdd,
    isFieldError: isMeetingUrlFieldError,
    onAdded: dialog.onClose,
  });
  return (
    <ModalShell
      {...dialog}
      title={t("Add a meeting link")}
      banner={field.banner && <FormAlert variant="error" message={field.banner} />}
      onSubmit={field.submit}
      footer={
        <>
          <Button onClick={dialog.onClose}>{t("Cancel")}</Button>
          <Button type="submit" variant="primary" disabled={!field.canSubmit} loading={field.busy}>
            {t("Add link")}
          </Button>
        </>
      }
    >
      <LinkField label={t("Meeting link")} placeholder="https://meet.google.com/abc-defg-hij" field={field} />
    </ModalShell>
  );
}
