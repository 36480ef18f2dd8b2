import { useTranslation } from "../../base/i18n";
import { ProjectHealthLabel } from "../../core/projects/health";
import { Button } from "../../kit/button";
import { ErrorState } from "../../kit/states/error-state";
import { TaskSection } from "../../tasks/form/section";
import { useProjectScreen } from "../detail/context";
import { monthDayLabel } from "../model";
import { authorName, periodLabel, reportDate } from "../updates/model";

export function LatestUpdate() {
  const { t } = useTranslation();
  const { reports, caps, members, setView, openComposer } = useProjectScreen();
  const [report] = reports.published;
  if (reports.isLoading || !(report || reports.loadError || caps.canPostUpdate)) {
    return null;
  }
  const toAll = (
    <button type="button" className="app-link" onClick={() => setView("updates")}>
      {t("All updates")}
    </button>
  );
  return (
    <div className="latest-update">
      <TaskSection title={t("Latest update")} action={report && toAll}>
        {report ? (
          <>
            <div className="latest-update__by">
              <ProjectHealthLabel health={report.health} />
              {[authorName(members, report), monthDayLabel(reportDate(report)), periodLabel(report, monthDayLabel)]
                .filter(Boolean)
                .join(" · ")}
            </div>
            <p className="latest-update__text written">{report.summary}</p>
          </>
        ) : reports.loadError ? (
          <ErrorState compact message={reports.loadError} onRetry={reports.retry} />
        ) : (
          <div className="latest-update__prompt">
            <p className="muted">{t("Post a short update so everyone knows how this project is going.")}</p>
            <Button size="sm" onClick={() => openComposer()}>
              {t("Post the first update")}
            </Button>
          </div>
        )}
      </TaskSection>
    </div>
  );
}
