import { useTranslation } from "../../base/i18n";
import { classNames } from "../../kit/class-names";
import type { StepId } from "../model/draft";
import type { SentencePart } from "../wording/sentence";

interface SentenceProps {
  parts: readonly SentencePart[];
  selected?: StepId;
  /** If set, every setting in the sentence is a button that selects its step. */
  onSelectStep?: (step: StepId) => void;
}

export const AutomationSentence = ({ parts, ...selection }: SentenceProps) =>
  // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a sentence have no ids
  parts.map((part, index) => (part.kind === "text" ? part.text : <Slot key={index} {...part} {...selection} />));

function Slot({
  text,
  empty,
  step,
  selected,
  onSelectStep,
}: Extract<SentencePart, { kind: "slot" }> & Omit<SentenceProps, "parts">) {
  const { t } = useTranslation();
  const className = classNames("slot", empty && "is-empty", step && step === selected && "is-selected");
  return step && onSelectStep ? (
    <button
      type="button"
      className={className}
      aria-label={empty ? t("Fill in: {{text}}", { text }) : t("Change: {{text}}", { text })}
      onClick={() => onSelectStep(step)}
    >
      {text}
    </button>
  ) : (
    <span className={className}>{text}</span>
  );
}
