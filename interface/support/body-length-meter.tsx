import { formatSupportTicketCharacterCount, formatSupportTicketMinimumHint } from "@shared/support/ticket-rules";
import { SUPPORT_TICKET_BODY_MAX, SUPPORT_TICKET_BODY_MIN } from "@shared/support/tickets";
import { useTranslation } from "../base/i18n";
import { formatInteger } from "../kit/dates/format";
import "./body-length-meter.css";

function resolveSupportComposerCountTone(length: number, max: number): "normal" | "near" | "critical" {
  if (max - length <= 50 || length / max >= 0.975) {
    return "critical";
  }
  return length / max >= 0.9 ? "near" : "normal";
}

/** Counts what was typed; blanks at the ends don't count towards the minimum. */
export function SupportBodyLengthMeter({ id, body }: { id: string; body: string }) {
  const { t } = useTranslation();
  const written = body.trim().length;
  return (
    <span id={id} className="length-meter">
      {written > 0 && written < SUPPORT_TICKET_BODY_MIN && (
        <span className="length-meter__hint">{t(formatSupportTicketMinimumHint(SUPPORT_TICKET_BODY_MIN))}</span>
      )}
      <span
        className={`num length-meter--${resolveSupportComposerCountTone(body.length, SUPPORT_TICKET_BODY_MAX)}`}
        aria-hidden="true"
      >
        {formatSupportTicketCharacterCount(body.length, SUPPORT_TICKET_BODY_MAX)}
      </span>
      <span className="sr">
        {t("{{typed}} of {{maximum}} characters", {
          typed: formatInteger(body.length),
          maximum: formatInteger(SUPPORT_TICKET_BODY_MAX),
        })}
      </span>
    </span>
  );
}
