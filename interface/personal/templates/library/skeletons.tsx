import type { ReactNode } from "react";
import { useTranslation } from "../../../base/i18n";
import { PageShell } from "../../../kit/page/page-shell";
import { SkeletonLine, skeletonTitleWidth } from "../../../kit/rows/row-skeletons";
import { SkeletonBlock, SkeletonRegion } from "../../../kit/states/skeleton";
import { TemplatesCategorySidebar } from "./sidebar";
import "../../../kit/library/split-page.css";
import "./layout.css";

export const TemplatesPageFrame = (slots: Partial<Record<"header" | "sidebar" | "children", ReactNode>>) => (
  <PageShell tier="workspace" className="split-page" header={slots.header}>
    <div className="templates">
      {slots.sidebar}
      <div className="templates__main">{slots.children}</div>
    </div>
  </PageShell>
);

export function TemplatesPageSkeleton() {
  const { t } = useTranslation();
  return (
    <TemplatesPageFrame sidebar={<TemplatesCategorySidebar activeCategory="all" />}>
      <SkeletonRegion label={t("Loading templates")}>
        <TemplatesGridSkeleton />
      </SkeletonRegion>
    </TemplatesPageFrame>
  );
}

export const TemplatesGridSkeleton = ({ cards = 6 }: { cards?: number }) => (
  <section className="template-skeleton" aria-hidden="true">
    <SkeletonLine width={120} />
    <div className="template-grid">
      {Array.from({ length: cards }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: placeholders have no ids and never move
        <TemplateCardSkeleton key={index} index={index} />
      ))}
    </div>
  </section>
);

const TemplateCardSkeleton = ({ index }: { index: number }) => (
  <div className="template-card">
    <div className="template-card__head">
      <SkeletonBlock width={32} height={32} radius={6} />
      <div className="template-card__title">
        <SkeletonLine width={skeletonTitleWidth(index)} />
        <SkeletonLine width="40%" />
      </div>
    </div>
    <SkeletonLine width="64%" />
    <SkeletonLine width="48%" />
    <SkeletonLine width="56%" />
  </div>
);
