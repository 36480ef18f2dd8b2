import { formatSupportTicketCharacterCount, formatSupportTicketMinimumHint } from "@shared/support/ticket-rules";
import { SUPPORT_TICKET_BODY_MAX, SUPPORT_TICKET_BODY_MIN } from "@shared/support/tickets";
import { classNames } from "../kit/class-names";
import { formatInteger } from "../kit/dates/format";
import "./body-length-meter.css";

function resolveSupportComposerCountTone(length: number, max: number): "muted" | "near" | "critical" {
  if (max - length <= 50 || length / max >= 0.975) {
    return "critical";
  }
  return length / max >= 0.9 ? "near" : "muted";
}

interface BodyLengths {
  typedLength: number;
  /** The length of the message that would be sent. Compared with the minimum, while the other one is shown. */
  validatedLength: number;
  showErrors?: boolean;
  quietWhenEmpty?: boolean;
}

export function resolveSupportBodyLengthState(lengths: BodyLengths) {
  const { typedLength, validatedLength, showErrors = false, quietWhenEmpty = false } = lengths;
  const isTooShort = validatedLength < SUPPORT_TICKET_BODY_MIN && !(quietWhenEmpty && validatedLength === 0);
  return {
    countLabel: formatSupportTicketCharacterCount(typedLength, SUPPORT_TICKET_BODY_MAX),
    countSpoken: `${formatInteger(typedLength)} of ${formatInteger(SUPPORT_TICKET_BODY_MAX)} characters`,
    countTone: resolveSupportComposerCountTone(typedLength, SUPPORT_TICKET_BODY_MAX),
    minHint: isTooShort ? formatSupportTicketMinimumHint(SUPPORT_TICKET_BODY_MIN) : null,
    invalid: isTooShort && showErrors,
  };
}

interface SupportBodyLengthMeterProps {
  /** Used by the text field's `aria-describedby`. */
  id: string;
  state: ReturnType<typeof resolveSupportBodyLengthState>;
  variant?: "field" | "inline";
}

export const SupportBodyLengthMeter = ({ id, state, variant = "field" }: SupportBodyLengthMeterProps) => (
  <span id={id} className={classNames("length-meter", variant === "field" && "length-meter--field")}>
    {state.minHint && (
      <span className={classNames("length-meter__hint", state.invalid && "length-meter--critical")}>
        {state.minHint}
      </span>
    )}
    <span className={`num length-meter--${state.countTone}`} aria-hidden="true">
      {state.countLabel}
    </span>
    <span className="sr">{state.countSpoken}</span>
  </span>
);
