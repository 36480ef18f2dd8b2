import type { AutomationVariable } from "@shared/company/automations/availability";
import { type KeyboardEvent, type SyntheticEvent, useLayoutEffect, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { useTranslation } from "../../base/i18n";
import { inSentence } from "../../base/in-sentence";
import { Button } from "../../kit/button";
import { TextArea } from "../../kit/fields/text-area";
import {
  handleMentionSuggestionKeyboard,
  SuggestionList,
  useSuggestionPlace,
} from "../../kit/mentions/suggestion-list";
import { PickMenu } from "../../kit/menus/pick-menu";
import { useCombobox } from "../../kit/menus/use-combobox";
import { RdIcon } from "../../kit/rd-icon";
import type { Mentionable } from "../model/options";
import { toDisplayText, toWireText } from "../model/wire-text";
import { findTokenQuery, suggestionsFor, variableSuggestions } from "./suggestions";
import "./controls.css";

type Field = HTMLInputElement | HTMLTextAreaElement;

export interface TextInputLook {
  multiline?: boolean;
  /** Limits the text as it is shown. */
  maxLength?: number;
  placeholder?: string | undefined;
  allowMentions?: boolean;
}

interface TextInputProps extends TextInputLook {
  label: string;
  /** The text as it is stored, with tokens. */
  value: string;
  onChange: (wire: string) => void;
  variables: readonly AutomationVariable[];
  mentionables: readonly Mentionable[];
}

/** A text field that shows tokens as labels in brackets and completes them while typing. */
export function AutomationTextInput(props: TextInputProps) {
  const { label, value, onChange, variables, mentionables, multiline, maxLength, allowMentions = true } = props;
  const { t } = useTranslation();
  const fieldRef = useRef<Field | null>(null);
  /** Null while the list is closed. */
  const [caret, setCaret] = useState<number | null>(null);
  // The text during composition. Replacing it then would disturb the input method.
  const [composed, setComposed] = useState<string | null>(null);
  const shown = composed ?? toDisplayText(value);
  const token = caret === null ? null : findTokenQuery(shown, caret);
  const suggestions = token ? suggestionsFor(token, variables, allowMentions ? mentionables : []) : [];
  const isOpen = suggestions.length > 0;
  const { list, setActiveIndex, textareaProps, inputProps } = useCombobox({
    ids: suggestions.map(({ id }) => id),
    search: `${caret}:${shown}`,
    onSelect: choose,
  });
  const close = () => setCaret(null);
  const place = useSuggestionPlace(isOpen, fieldRef, close);

  // Until it is clicked, a text area has its caret at the start, where a label would be inserted.
  useLayoutEffect(() => {
    const end = fieldRef.current?.value.length ?? 0;
    fieldRef.current?.setSelectionRange(end, end);
  }, []);

  /** The text may come back with a different spelling, which would move the caret to the end. So restore it. */
  function write(text: string, end: number) {
    const wire = toWireText(text);
    const stood = toDisplayText(wire) === text ? end : toDisplayText(toWireText(text.slice(0, end))).length;
    flushSync(() => {
      onChange(wire);
      setComposed(null);
      setCaret(stood);
    });
    fieldRef.current?.focus();
    if (fieldRef.current?.selectionStart !== stood) {
      fieldRef.current?.setSelectionRange(stood, stood);
    }
  }

  const replace = (start: number, end: number, text: string) =>
    write(shown.slice(0, start) + text + shown.slice(end), start + text.length);

  function choose(index: number) {
    const suggestion = suggestions[index] ?? suggestions[0];
    if (caret !== null && token && suggestion) {
      replace(token.start, caret, `${suggestion.insert} `);
    }
  }

  function insert(text: string) {
    const place = fieldRef.current?.selectionStart ?? shown.length;
    replace(place, place, /\S/.test(shown.charAt(place - 1)) ? ` ${text}` : text);
  }

  function handleKeyDown(event: KeyboardEvent) {
    const { key, shiftKey } = event;
    if (!isOpen || event.nativeEvent.isComposing || (key === "Tab" && shiftKey)) {
      return;
    }
    const on = { onActiveIndexChange: setActiveIndex, onSelect: choose, onDismiss: close };
    if (key === "Home" || key === "End") {
      event.preventDefault();
      setActiveIndex(key === "Home" ? 0 : suggestions.length - 1);
    } else if (
      handleMentionSuggestionKeyboard({ key, resultsLength: suggestions.length, activeIndex: list.activeIndex, ...on })
    ) {
      event.preventDefault();
    }
  }

  const field = {
    ref(element: Field | null) {
      fieldRef.current = element;
    },
    className: "ui-input",
    "aria-label": label,
    value: shown,
    maxLength,
    placeholder:
      props.placeholder ??
      (allowMentions
        ? t("Type @ to mention someone or [ to add a detail")
        : t("Type [ to add a detail like the task name")),
    onChange({ currentTarget: { value: text, selectionStart } }: SyntheticEvent<Field>) {
      if (composed === null) {
        write(text, selectionStart ?? text.length);
      } else {
        setComposed(text);
        onChange(toWireText(text));
      }
    },
    onCompositionStart: () => setComposed(shown),
    onCompositionEnd: ({ currentTarget }: SyntheticEvent<Field>) =>
      write(currentTarget.value, currentTarget.selectionStart ?? 0),
    onSelect({ currentTarget: { selectionStart } }: SyntheticEvent<Field>) {
      setCaret((current) => selectionStart ?? current);
    },
    onKeyDown: handleKeyDown,
    onBlur: close,
  };

  return (
    <>
      {multiline ? <TextArea {...field} {...textareaProps} rows={3} /> : <input {...field} {...inputProps} />}
      {place && <SuggestionList {...place} list={list} label={t("Suggestions")} rows={suggestions} />}
      <div className="automation-tools">
        {variables.length > 0 && (
          <PickMenu
            label={t("Add a detail to {{label}}", { label: inSentence(label) })}
            buttonLabel={`${t("Add detail")}: ${label}`}
            className="ui-btn ui-btn--tertiary ui-btn--sm"
            groups={() => [
              {
                id: "details",
                label: t("Details from the event"),
                options: variableSuggestions(variables).map(({ label, insert }) => ({ label, value: insert })),
              },
            ]}
            onPick={insert}
          >
            <RdIcon name="plus" size="sm" />
            {t("Add detail")}
          </PickMenu>
        )}
        {allowMentions && (
          <Button variant="ghost" size="sm" onClick={() => insert("@")}>
            <RdIcon name="at" size="sm" />
            {t("Mention", { context: "action" })}
          </Button>
        )}
      </div>
    </>
  );
}
