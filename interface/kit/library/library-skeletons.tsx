import type { ReactNode } from "react";
import { PageShell } from "../page/page-shell";
import { RdListSkeleton, SkeletonLine, skeletonTitleWidth } from "../rows/row-skeletons";
import { SkeletonBlock, SkeletonCircle, SkeletonRegion } from "../states/skeleton";
import "../states/progress.css";
import "./library-skeletons.css";
import "./split-page.css";

interface LibraryRouteSkeletonProps {
  label: string;
  shellClassName?: string;
  pageClassName?: string;
  children: ReactNode;
}

/** Shown while the code of a library page is loading. */
export function LibraryRouteSkeleton({ label, shellClassName, pageClassName, children }: LibraryRouteSkeletonProps) {
  const region = <SkeletonRegion label={label}>{children}</SkeletonRegion>;
  return (
    <PageShell tier="workspace" className={shellClassName}>
      {pageClassName ? <div className={pageClassName}>{region}</div> : region}
    </PageShell>
  );
}

interface LibrarySplitSkeletonProps {
  rows?: number;
  subItems?: number;
  lead?: "dot" | "icon";
}

/** A list beside the details of its first item. */
export const LibrarySplitSkeleton = ({ rows = 3, subItems = 4, lead = "dot" }: LibrarySplitSkeletonProps) => (
  <div className="library-split-skeleton" aria-hidden="true">
    <div>
      {Array.from({ length: rows }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: placeholders have no ids and never move
        <ListRowSkeleton key={index} index={index} lead={lead} />
      ))}
    </div>
    <DetailSkeleton lead={lead} subItems={subItems} />
  </div>
);

const ListRowSkeleton = ({ index, lead }: { index: number; lead: "dot" | "icon" }) => (
  <div className="rd-row rd-row--tall rd-row--placeholder">
    {lead === "dot" ? <SkeletonCircle size={10} /> : <SkeletonBlock width={14} height={14} radius={4} />}
    <span className="rd-row__title">
      <SkeletonLine width={skeletonTitleWidth(index)} />
      <SkeletonLine width="44%" />
    </span>
    <SkeletonLine width={28} />
  </div>
);

const DetailSkeleton = ({ lead, subItems }: { lead: "dot" | "icon"; subItems: number }) => (
  <div className="library-split-skeleton__detail">
    <div className="library-split-skeleton__line">
      {lead === "dot" && <SkeletonCircle size={12} />}
      <SkeletonBlock width="46%" height={16} />
    </div>
    <div className="library-split-skeleton__line">
      <SkeletonBlock width={112} height={26} radius={6} />
      <SkeletonBlock width={88} height={26} radius={6} />
    </div>
    <SkeletonLine width={72} />
    <div className="ui-progress" />
    <RdListSkeleton rows={subItems} lead="square" />
  </div>
);
