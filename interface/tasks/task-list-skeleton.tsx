import { useTranslation } from "../app/i18n";
import "../kit/skeleton.css";
import "./views/row/row.css";

const TITLE_WIDTHS = ["44%", "55%", "38%", "50%", "32%"];

export function TaskListSkeleton() {
  const { t } = useTranslation();
  return (
    <div className="task-list" role="status" aria-label={t("Loading tasks…")}>
      {TITLE_WIDTHS.map((width) => (
        <div key={width} className="tm-row" aria-hidden="true">
          <span className="skeleton skeleton--block" style={{ width: 16, height: 16 }} />
          <span className="skeleton skeleton--text" style={{ width }} />
        </div>
      ))}
    </div>
  );
}
