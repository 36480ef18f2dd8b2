import { useTranslation } from "../../base/i18n";
import { LibraryRouteSkeleton, LibrarySplitSkeleton } from "../../kit/library/library-skeletons";

export const GoalsSplitSkeleton = ({ rows = 3 }: { rows?: number }) => <LibrarySplitSkeleton rows={rows} lead="dot" />;

export function GoalsPageSkeleton() {
  const { t } = useTranslation();
  return (
    <LibraryRouteSkeleton label={t("Loading goals")} shellClassName="split-page">
      <GoalsSplitSkeleton />
    </LibraryRouteSkeleton>
  );
}
