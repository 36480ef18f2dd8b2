import { useTranslation } from "../../base/i18n";
import type { ShortcutBinding } from "../../core/inbox/shortcuts/context";
import { groupShortcutBindings } from "../../core/inbox/shortcuts/groups";
import { SpokenShortcutKeys } from "../../kit/menus/shortcut-keys";
import "./sheet.css";

export function ShortcutsSheet({ bindings, query }: { bindings: readonly ShortcutBinding[]; query: string }) {
  const { t } = useTranslation();
  const groups = groupShortcutBindings(bindings, query);
  if (groups.length === 0) {
    return (
      <p className="shortcuts-sheet__none" role="status">
        {t("No shortcuts match “{{query}}”.", { query })}
      </p>
    );
  }
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: keyboard users must be able to scroll it
    <div className="shortcuts-sheet" tabIndex={0}>
      {groups.map((group) => (
        <section key={group.label}>
          <h3>{group.label}</h3>
          <ul>
            {group.bindings.map(({ id, label, keys }) => (
              <li key={id}>
                <span>{label}</span>
                <SpokenShortcutKeys keys={keys} />
              </li>
            ))}
          </ul>
        </section>
      ))}
    </div>
  );
}
