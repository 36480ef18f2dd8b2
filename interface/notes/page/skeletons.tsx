import { useTranslation } from "../../base/i18n";
import { PageShell } from "../../kit/page/page-shell";
import { NOTES_LIST_PANE_RESIZE } from "../../kit/panes/pane-size";
import { readPaneSize } from "../../kit/panes/stored-pane-size";
import { SkeletonLine, skeletonTitleWidth } from "../../kit/rows/row-skeletons";
import { repeated, SkeletonBlock, SkeletonRegion } from "../../kit/states/skeleton";
import "../../kit/library/split-page.css";
import "../../kit/page/section-head.css";
import "./layout.css";

const LIST_SECTIONS = [
  { labelWidth: 64, firstRow: 0, rows: 3 },
  { labelWidth: 48, firstRow: 3, rows: 4 },
];
const BODY_LINE_WIDTHS = [
  ["92%", "86%", "95%", "58%"],
  ["88%", "74%"],
];

/** `bare` is used inside the loaded page, while the notes are loading. */
export function NotesPageSkeleton({ bare = false }: { bare?: boolean }) {
  const { t } = useTranslation();
  const listWidth = { [NOTES_LIST_PANE_RESIZE.cssVarName]: `${readPaneSize(NOTES_LIST_PANE_RESIZE)}px` };
  const panes = (
    <div className="notes-panes" style={listWidth} aria-hidden="true">
      <NotesListPaneSkeleton />
      <NotesEditorSkeleton />
    </div>
  );
  return bare ? (
    panes
  ) : (
    <PageShell tier="full" className="split-page">
      <SkeletonRegion label={t("Loading notes")} className="notes-skeleton">
        {panes}
      </SkeletonRegion>
    </PageShell>
  );
}

const NotesListPaneSkeleton = () => (
  <div className="notes-list">
    <div className="notes-skeleton__search">
      <SkeletonBlock width={14} height={14} radius={4} />
      <SkeletonLine width={88} />
    </div>
    <div className="notes-list__groups">
      {LIST_SECTIONS.map(({ labelWidth, firstRow, rows }) => (
        <div key={firstRow}>
          <div className="section-head">
            <SkeletonLine width={labelWidth} />
          </div>
          {repeated(rows, (row) => (
            <NotesListRowSkeleton index={firstRow + row} />
          ))}
        </div>
      ))}
    </div>
  </div>
);

const NotesListRowSkeleton = ({ index }: { index: number }) => (
  <div className="rd-row rd-row--tall rd-row--placeholder note-row">
    <span className="rd-row__title">
      <SkeletonLine width={skeletonTitleWidth(index)} />
      <SkeletonLine width={`${34 + 8 * (index % 3)}%`} />
    </span>
  </div>
);

const NotesEditorSkeleton = () => (
  <div>
    <div className="note">
      <SkeletonBlock width="46%" height={28} radius={6} />
      <div className="note__chips">
        <SkeletonLine width={112} />
      </div>
      <NoteBodySkeleton />
    </div>
  </div>
);

export const NoteBodySkeleton = () => (
  <div className="notes-skeleton__body" aria-hidden="true">
    {BODY_LINE_WIDTHS.map((widths) => (
      <div key={widths[0]}>
        {widths.map((width) => (
          <SkeletonLine key={width} width={width} />
        ))}
      </div>
    ))}
  </div>
);
