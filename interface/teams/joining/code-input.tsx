import {
  buildFormattedInviteCodeFromSegments,
  extractInviteCodeFromPaste,
  formatInviteCode,
  INVITE_CODE_EXAMPLE_SEGMENTS,
  INVITE_CODE_SEGMENT_COUNT,
  INVITE_CODE_SEGMENT_STAGGER_MS,
  normalizeInviteCode,
  parseInviteCodeSegments,
  sanitizeInviteCodeChar,
} from "@shared/teams/invite-codes";
import { type AriaAttributes, Fragment, useEffect, useRef } from "react";
import { useTranslation } from "../../base/i18n";
import { useFocusOnMount } from "../../base/use-focus-on-mount";
import { useCodeCells } from "../../kit/fields/use-code-cells";
import "../../kit/fields/form-field.css";
import "./code-input.css";

const CELLS = Array.from({ length: INVITE_CODE_SEGMENT_COUNT }, (_, index) => index);

interface InviteCodeSegmentInputProps extends Pick<AriaAttributes, "aria-describedby" | "aria-invalid"> {
  /** The id of the first cell. */
  id?: string;
  /** Includes the hyphen. */
  value: string;
  onChange: (code: string) => void;
  disabled?: boolean;
  focusOnMount?: boolean;
}

export function InviteCodeSegmentInput({
  id,
  value,
  onChange,
  disabled = false,
  focusOnMount = false,
  ...described
}: InviteCodeSegmentInputProps) {
  const { t } = useTranslation();
  const segments = parseInviteCodeSegments(value);
  const cells = useCodeCells(normalizeInviteCode(value), (code) => onChange(formatInviteCode(code)));
  const firstCell = useRef<HTMLInputElement>(null);
  useFocusOnMount(firstCell, focusOnMount && !disabled);

  const steps = useRef<ReturnType<typeof setTimeout>[]>([]);
  const cancelSteps = () => steps.current.splice(0).forEach(clearTimeout);
  useEffect(() => () => steps.current.splice(0).forEach(clearTimeout), []);

  function type(index: number, text: string) {
    const char = text && sanitizeInviteCodeChar(text.slice(-1));
    if (char !== null) {
      cancelSteps();
      cells.fill(index, char);
    }
  }

  function paste(index: number, text: string) {
    const pasted = extractInviteCodeFromPaste(text).slice(0, INVITE_CODE_SEGMENT_COUNT - index);
    if (pasted.length === 1) {
      type(index, pasted);
    } else if (pasted) {
      applySegmentsStaggered(segments.toSpliced(index, pasted.length, ...pasted));
    }
  }

  /** Fills in the characters one after another. */
  function applySegmentsStaggered(target: readonly string[]) {
    cancelSteps();
    onChange("");
    const filled = CELLS.filter((index) => target[index]);
    steps.current = filled.map((index) =>
      setTimeout(() => {
        const code = buildFormattedInviteCodeFromSegments(target.slice(0, index + 1));
        if (index === filled.at(-1)) {
          cells.write(code, index);
        } else {
          onChange(code);
        }
      }, index * INVITE_CODE_SEGMENT_STAGGER_MS),
    );
  }

  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out as a row of cells in a form
    <div ref={cells.rowRef} className="invite-code" role="group" aria-label={t("Invite code")} data-empty={!value}>
      {CELLS.map((index) => (
        <Fragment key={index}>
          {index === INVITE_CODE_SEGMENT_COUNT / 2 && <span aria-hidden="true">-</span>}
          <input
            {...described}
            ref={index === 0 ? firstCell : undefined}
            id={index === 0 ? id : undefined}
            className="ui-input ui-input--lg"
            aria-label={t("Invite code character {{n}} of {{count}}", { n: index + 1, count: CELLS.length })}
            placeholder={INVITE_CODE_EXAMPLE_SEGMENTS[index]}
            autoComplete="off"
            spellCheck={false}
            disabled={disabled}
            value={segments[index]}
            onChange={(event) => type(index, event.target.value)}
            // Typing the same character again causes no change event, so move the focus here.
            onInput={(event) => event.currentTarget.value === segments[index] && cells.focusCell(index + 1)}
            onFocus={(event) => event.target.select()}
            onKeyDown={(event) => cells.editByKey(event, index)}
            onPaste={(event) => {
              event.preventDefault();
              paste(index, event.clipboardData.getData("text/plain"));
            }}
          />
        </Fragment>
      ))}
    </div>
  );
}
