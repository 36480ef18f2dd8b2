import { clamp } from "@shared/common/clamp";
import { type KeyboardEvent, useId, useState } from "react";
import { useUpdateStatus } from "../../app/updates/use-update-status";
import { useTranslation } from "../../base/i18n";
import { Modal } from "../../kit/dialog/modal";
import { KeyboardShortcutKeys } from "../../kit/menus/shortcut-keys";
import { RdIcon } from "../../kit/rd-icon";
import { useCommandPalette } from "./context";
import { buildPaletteContent } from "./ranking";
import { PaletteResults, RESULTS_ID, rowId } from "./results";
import type { Updates } from "./use-action-source";
import { useCommandSources } from "./use-command-sources";
import "./dialog.css";

interface QueryProps {
  query: string;
  onQueryChange: (query: string) => void;
}

/** `opening` counts how often the palette was opened. Each time it starts afresh. */
export function PaletteDialog({ opening, ...field }: QueryProps & { opening: number }) {
  const { t } = useTranslation();
  const { open, setOpen } = useCommandPalette();
  const titleId = useId();
  // Also used while closed. Otherwise the row about an update would appear later than the others.
  const updates = useUpdateStatus();
  return (
    <Modal open={open} onClose={() => setOpen(false)} cardClassName="palette" labelledBy={titleId}>
      <h2 className="sr" id={titleId}>
        {t("Command palette")}
      </h2>
      <PaletteBody key={opening} updates={updates} {...field} />
    </Modal>
  );
}

const STEPS: Readonly<Record<string, number>> = { ArrowDown: 1, ArrowUp: -1 };

function PaletteBody({ query, onQueryChange, updates }: QueryProps & { updates: Updates }) {
  const { t } = useTranslation();
  const { open, setOpen, clickStats, recordClick } = useCommandPalette();
  const wanted = query.trim();
  const content = buildPaletteContent(wanted, useCommandSources(wanted, updates), clickStats);
  const items = content.sections.flatMap((section) => section.items);
  const within = (index: number) => clamp(index, 0, items.length - 1);
  const [active, setActive] = useState<{ index: number; id?: string | undefined }>({ index: 0 });
  const setActiveIndex = (index: number) => setActive({ index, id: items[index]?.id });
  // Results of the service can arrive above the active item. It stays active, because Enter may be on its way.
  const movedTo = items[active.index]?.id === active.id ? -1 : items.findIndex(({ id }) => id === active.id);
  const activeIndex = within(movedTo === -1 ? active.index : movedTo);
  if (items[activeIndex]?.id !== active.id) {
    setActiveIndex(activeIndex);
  }

  function choose(index: number) {
    const item = items[index];
    // Ignore a second Enter or click while the palette closes. Another item may have moved there.
    if (item && open) {
      recordClick(item.id);
      setOpen(false);
      item.perform();
    }
  }

  function onKeyDown(event: KeyboardEvent) {
    const step = STEPS[event.key];
    if (event.nativeEvent.isComposing || (step === undefined && event.key !== "Enter")) {
      return;
    }
    event.preventDefault();
    if (step === undefined) {
      choose(activeIndex);
    } else {
      setActiveIndex(within(activeIndex + step));
    }
  }

  return (
    <>
      <label className="palette__search">
        <RdIcon name="search" size="sm" />
        <input
          // biome-ignore lint/a11y/noAutofocus: the user may type before an effect could set the focus
          autoFocus
          className="bare-input"
          role="combobox"
          aria-label={t("Search commands")}
          aria-expanded="true"
          aria-controls={RESULTS_ID}
          aria-activedescendant={rowId(activeIndex)}
          autoComplete="off"
          spellCheck={false}
          placeholder={t("Find tasks, notes, teams, people, or jump to a page…")}
          value={query}
          onChange={(event) => {
            onQueryChange(event.target.value);
            setActive({ index: 0 });
          }}
          onKeyDown={onKeyDown}
        />
      </label>
      <PaletteResults
        {...content}
        query={wanted}
        activeIndex={activeIndex}
        onHover={setActiveIndex}
        onSelect={choose}
      />
      <PaletteFooter />
    </>
  );
}

function PaletteFooter() {
  const { t } = useTranslation();
  const hints = { "↑↓": t("Move"), "↵": t("Open"), escape: t("Close") };
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: pressing it only keeps the focus in the field
    <div className="palette__foot" onMouseDown={(event) => event.preventDefault()}>
      {Object.entries(hints).map(([key, meaning]) => (
        <span key={key}>
          <KeyboardShortcutKeys keys={[key]} />
          {meaning}
        </span>
      ))}
    </div>
  );
}
