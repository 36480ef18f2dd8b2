import type { ReactNode } from "react";
import { useTranslation } from "../../../base/i18n";
import { SkeletonRegion } from "../../../kit/states/skeleton";

/** Set inside a region that already tells screen readers that something is loading. */
export interface Bare {
  bare?: boolean;
}

export function Region({ bare = false, label, children }: Bare & { label: string; children: ReactNode }) {
  const { t } = useTranslation();
  return bare ? (
    <div className="skeleton-region" aria-hidden="true">
      {children}
    </div>
  ) : (
    <SkeletonRegion label={t(label)} className="skeleton-region">
      {children}
    </SkeletonRegion>
  );
}
