import { useTranslation } from "../../base/i18n";
import type { ShortcutBinding } from "../../core/inbox/shortcuts/context";
import { groupShortcutBindings } from "../../core/inbox/shortcuts/groups";
import { useSpokenHits } from "../../kit/fields/use-spoken-hits";
import { SpokenShortcutKeys } from "../../kit/menus/shortcut-keys";
import { ScrollArea } from "../../kit/page/scroll-area";
import "./sheet.css";

export function ShortcutsSheet({ bindings, query }: { bindings: readonly ShortcutBinding[]; query: string }) {
  const { t } = useTranslation();
  const groups = groupShortcutBindings(bindings, query);
  useSpokenHits(query, groups.flatMap((group) => group.bindings).length);
  if (groups.length === 0) {
    return (
      <p className="shortcuts-sheet__none" role="status">
        {t("No shortcuts match “{{query}}”.", { query })}
      </p>
    );
  }
  return (
    <ScrollArea label={t("Keyboard shortcuts")} className="shortcuts-sheet">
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
    </ScrollArea>
  );
}
