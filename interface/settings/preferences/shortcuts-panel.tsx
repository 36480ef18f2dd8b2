import { useRef, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { useKeyboardShortcuts } from "../../core/inbox/shortcuts/context";
import { groupShortcutBindings } from "../../core/inbox/shortcuts/groups";
import { Button } from "../../kit/button";
import { ListSearchField } from "../../kit/fields/list-search-field";
import { useSpokenHits } from "../../kit/fields/use-spoken-hits";
import { SpokenShortcutKeys } from "../../kit/menus/shortcut-keys";
import {
  SettingsPanelMeasure,
  SettingsPanelTitle,
  SettingsRow,
  SettingsSetGroup,
  SettingsSetHeading,
} from "../../kit/settings-rows";
import { EmptyState } from "../../kit/states/empty-state";
import "./shortcuts-panel.css";

export function KeyboardShortcutsSettingsPanel() {
  const { t } = useTranslation();
  const { bindings } = useKeyboardShortcuts();
  const [query, setQuery] = useState("");
  const searchRef = useRef<HTMLInputElement>(null);
  const groups = groupShortcutBindings(bindings, query);

  useSpokenHits(query, groups.flatMap((group) => group.bindings).length);

  // The button goes away with the focus on it.
  function clearSearch() {
    setQuery("");
    searchRef.current?.focus();
  }

  return (
    <SettingsPanelMeasure>
      <SettingsPanelTitle>{t("Keyboard shortcuts")}</SettingsPanelTitle>
      <ListSearchField
        quiet
        inputRef={searchRef}
        className="shortcuts-panel__search"
        placeholder={t("Search shortcuts")}
        aria-label={t("Search shortcuts")}
        value={query}
        onChange={setQuery}
      />
      {groups.length === 0 && query.trim() && (
        <EmptyState
          compact
          icon="search"
          title={t("No shortcuts match")}
          action={
            <Button size="sm" onClick={clearSearch}>
              {t("Clear search")}
            </Button>
          }
        />
      )}
      {groups.map((group) => (
        <section key={group.label}>
          <SettingsSetHeading>{group.label}</SettingsSetHeading>
          <SettingsSetGroup>
            {group.bindings.map(({ id, label, keys }) => (
              <SettingsRow key={id} title={label}>
                <SpokenShortcutKeys keys={keys} />
              </SettingsRow>
            ))}
          </SettingsSetGroup>
        </section>
      ))}
    </SettingsPanelMeasure>
  );
}
