import { useTranslation } from "../../base/i18n";
import { formatGithubRef } from "../../integrations/github/display";
import { GithubIcon } from "../../integrations/github/mark";
import { GithubStatusChip } from "../../integrations/github/status-chip";
import { formatShortcutKey, KeyboardShortcutKeys } from "../../kit/menus/shortcut-keys";
import { RdIcon } from "../../kit/rd-icon";
import { COMMAND_GROUPS, type CommandItem } from "./groups";
import type { PaletteContent } from "./ranking";

export const RESULTS_ID = "command-results";
export const rowId = (index: number): string => `command-item-${index}`;

interface RowsProps {
  query: string;
  activeIndex: number;
  onHover: (index: number) => void;
  onSelect: (index: number) => void;
}

export function PaletteResults({ noMatches, sections, ...rows }: PaletteContent & RowsProps) {
  const { t } = useTranslation();
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: pressing it only keeps the focus in the field
    <div className="palette__results" onMouseDown={(event) => event.preventDefault()}>
      {noMatches && (
        <div className="palette__note" role="status">
          <b>{t("No matches for “{{query}}”", { query: rows.query })}</b>
          {t("Try a different search or pick a suggestion below.")}
        </div>
      )}
      <div id={RESULTS_ID} role="listbox" aria-label={t("Results")}>
        {sections.map(({ label, items, startIndex }) => (
          // biome-ignore lint/a11y/useSemanticElements: a list box can't contain a fieldset
          <div key={label} role="group" aria-label={t(label)}>
            <div className="palette__heading" aria-hidden="true">
              {t(label)}
            </div>
            {items.map((item, offset) => (
              <CommandResultRow key={rowId(startIndex + offset)} item={item} index={startIndex + offset} {...rows} />
            ))}
          </div>
        ))}
      </div>
    </div>
  );
}

function scrollIntoView(row: HTMLElement | null) {
  row?.scrollIntoView?.({ block: "nearest" });
}

function CommandResultRow(props: RowsProps & { item: CommandItem; index: number }) {
  const { item, index, query, activeIndex, onHover, onSelect } = props;
  const { t } = useTranslation();
  const { title, subtitle, githubMatch, shortcut } = item;
  const { icon, rowLabel } = COMMAND_GROUPS[item.group];
  const active = index === activeIndex;
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents lint/a11y/useFocusableInteractive: the search field handles the keys
    <div
      ref={active ? scrollIntoView : undefined}
      id={rowId(index)}
      className="palette-row"
      role="option"
      aria-selected={active}
      onMouseMove={() => onHover(index)}
      onClick={() => onSelect(index)}
    >
      <RdIcon name={icon} size="sm" />
      <span className="sr">{`${title}, ${t(rowLabel)}`}</span>
      <span className="clip" aria-hidden="true">
        <HighlightedTitle title={title} query={query} />
      </span>
      {githubMatch && (
        <span className="palette-row__ref">
          <GithubIcon size={14} />
          <span className="clip">{formatGithubRef(githubMatch)}</span>
          <GithubStatusChip state={githubMatch.state} kind={githubMatch.kind} />
        </span>
      )}
      {subtitle && <span className="palette-row__sub clip">{subtitle}</span>}
      {shortcut && <KeyboardShortcutKeys keys={[shortcut.map(formatShortcutKey).join(" ")]} />}
    </div>
  );
}

function HighlightedTitle({ title, query }: { title: string; query: string }) {
  const start = query ? title.toLowerCase().indexOf(query.toLowerCase()) : -1;
  const end = start + query.length;
  return start === -1 ? (
    title
  ) : (
    <>
      {title.slice(0, start)}
      <b>{title.slice(start, end)}</b>
      {title.slice(end)}
    </>
  );
}
