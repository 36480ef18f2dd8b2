import { projectHref } from "@shared/links/routes";
import {
  PROJECT_HEALTH_LABELS,
  PROJECT_STATUS_LABELS,
  type Project,
  type ProjectHealth,
} from "@shared/productivity/projects";
import { useState } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { ButtonLink } from "../../kit/button-link";
import { Chip } from "../../kit/chip";
import type { ModalShellProps } from "../../kit/dialog/modal-shell";
import { FormAlert } from "../../kit/fields/form-alert";
import { SegmentedControl } from "../../kit/fields/segmented-control";
import { DetailDialog } from "../../kit/page/detail-dialog";
import { useWrite } from "../../kit/use-write";
import { setProjectHealth } from "../../projects/writes";
import "./health-dialog.css";

const PROJECT_HEALTH_EDITOR_OPTIONS = ["on_track", "at_risk", "off_track"] as const;

interface HealthDialogProps extends Pick<ModalShellProps, "open" | "onClose" | "onExited"> {
  project: Project;
  onProjectUpdated: (project: Project) => void;
}

export function ProjectHealthDetailDialog({ project, onProjectUpdated, ...dialog }: HealthDialogProps) {
  const { t } = useTranslation();
  const { run, error, dismissError } = useWrite(dialog.open);
  const [savesUnderWay, setSavesUnderWay] = useState(0);
  const isSaving = savesUnderWay > 0;

  async function save(health: ProjectHealth | null) {
    setSavesUnderWay((count) => count + 1);
    await run(() => setProjectHealth(project, health), { onDone: onProjectUpdated });
    setSavesUnderWay((count) => count - 1);
  }

  return (
    <DetailDialog
      {...dialog}
      wide
      title={project.title}
      banner={error && <FormAlert variant="error" message={error} onDismiss={dismissError} />}
      footer={
        <>
          <ButtonLink to={projectHref(project, "tasks")}>{t("View tasks")}</ButtonLink>
          <ButtonLink variant="primary" to={projectHref(project)}>
            {t("Open project")}
          </ButtonLink>
        </>
      }
    >
      <div className="health-detail">
        <div className="health-detail__status">
          <Chip>{t(PROJECT_STATUS_LABELS[project.status])}</Chip>
          <small role="status">{isSaving && t("Saving health…")}</small>
        </div>
        {project.description && (
          <section>
            <h3>{t("Description")}</h3>
            <p className="written">{project.description}</p>
          </section>
        )}
        {/* Don't focus the health first: a repeated Enter from opening the dialog would change it. */}
        <section data-skip-initial-focus>
          <header>
            <h3>{t("Health")}</h3>
            <Button variant="ghost" size="sm" disabled={isSaving || !project.health} onClick={() => void save(null)}>
              {t("Clear")}
            </Button>
          </header>
          <SegmentedControl<ProjectHealth>
            ariaLabel={t("Project health")}
            options={PROJECT_HEALTH_EDITOR_OPTIONS.map((value) => ({ value, label: t(PROJECT_HEALTH_LABELS[value]) }))}
            value={project.health ?? null}
            onChange={(health) => void save(health)}
          />
        </section>
      </div>
    </DetailDialog>
  );
}
