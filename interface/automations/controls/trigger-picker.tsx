import type { AutomationTriggerKind } from "@shared/company/automations/triggers";
import { useState } from "react";
import { useTranslation } from "../../base/i18n";
import { ListSearchField } from "../../kit/fields/list-search-field";
import { RdIcon } from "../../kit/rd-icon";
import { RdRow } from "../../kit/rows/rd-row";
import { filterAutomationTriggerGroups } from "../model/catalogue";
import "./controls.css";

interface TriggerPickerProps {
  current: AutomationTriggerKind | undefined;
  onPick: (kind: AutomationTriggerKind) => void;
}

const takeFocus = (field: HTMLInputElement | null) => field?.focus();

export function AutomationTriggerPicker({ current, onPick }: TriggerPickerProps) {
  const { t } = useTranslation();
  const [query, setQuery] = useState("");
  const groups = filterAutomationTriggerGroups(query);
  return (
    <div className="trigger-picker">
      <ListSearchField
        inputRef={takeFocus}
        aria-label={t("Search triggers")}
        placeholder={t("Search, like “due” or “comment”")}
        value={query}
        onChange={setQuery}
      />
      {groups.length === 0 && <p className="muted">{t("Nothing matches. Try another word.")}</p>}
      {groups.map(({ id, label, options }) => (
        <section key={id}>
          <h3>{label}</h3>
          {options.map(({ kind, label, hint, icon }) => (
            <RdRow
              key={kind}
              tall
              leading={<RdIcon name={icon} size="sm" />}
              title={label}
              sub={hint}
              selected={kind === current}
              onOpen={() => onPick(kind)}
            />
          ))}
        </section>
      ))}
    </div>
  );
}
