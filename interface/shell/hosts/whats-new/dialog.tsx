import { msg } from "@shared/i18n/msg";
import { useId } from "react";
import type { ChangelogItem, ChangelogRelease } from "../../../app/whats-new/releases";
import { useTranslation } from "../../../base/i18n";
import { isValidDayKey, parseDayKey } from "../../../kit/dates/days";
import { getFormattingLocale } from "../../../kit/dates/format";
import { ModalShell } from "../../../kit/dialog/modal-shell";
import { ScrollArea } from "../../../kit/page/scroll-area";
import { EmptyState } from "../../../kit/states/empty-state";
import "./dialog.css";

interface WhatsNewDialogProps {
  open: boolean;
  releases: readonly ChangelogRelease[];
  onClose: () => void;
  onExited?: () => void;
}

export function WhatsNewDialog({ releases, ...dialog }: WhatsNewDialogProps) {
  const { t } = useTranslation();
  return (
    <ModalShell {...dialog} title={t("What's new")}>
      {releases.length === 0 && (
        <EmptyState
          compact
          icon="info"
          title={t("No release notes yet")}
          hint={t("Notes for each update show up here.")}
        />
      )}
      <ScrollArea label={t("What's new")} className="releases" data-skip-initial-focus>
        {releases.map((release) => (
          <WhatsNewRelease key={release.version} release={release} />
        ))}
      </ScrollArea>
    </ModalShell>
  );
}

function WhatsNewRelease({ release: { version, date, title, items } }: { release: ChangelogRelease }) {
  const { t } = useTranslation();
  const headingId = useId();
  return (
    <section className="release" aria-labelledby={headingId}>
      <p className="release__meta">
        {title && `${t("Version {{version}}", { version })} · `}
        {formatReleaseDate(date)}
      </p>
      <h3 id={headingId}>{title || `Tarnivex ${version}`}</h3>
      {groupChangelogItems(items).map((group) => (
        <div key={group.kind}>
          <h4>{t(group.label)}</h4>
          <ul>
            {group.items.map((item) => (
              <li key={item.text}>
                {item.title && <b>{item.title} </b>}
                {item.text}
              </li>
            ))}
          </ul>
        </div>
      ))}
    </section>
  );
}

const KINDS = [
  { kind: "new", label: msg("New") },
  { kind: "improved", label: msg("Improved") },
  { kind: "fixed", label: msg("Fixed") },
] as const;

const groupChangelogItems = (items: readonly ChangelogItem[]) =>
  KINDS.map((group) => ({ ...group, items: items.filter(({ kind }) => kind === group.kind) })).filter(
    (group) => group.items.length > 0,
  );

const formatReleaseDate = (date: string): string =>
  isValidDayKey(date) ? parseDayKey(date).toLocaleDateString(getFormattingLocale(), { dateStyle: "long" }) : date;
