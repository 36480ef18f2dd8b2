import type { LifeContext } from "@shared/common/life-context";
import type { Project } from "@shared/productivity/projects";
import { useState } from "react";
import { useTranslation } from "../../base/i18n";
import { lazyModule, useLazyModule } from "../../base/lazy-module";
import { drawnProjectColor } from "../../core/projects/colors";
import {
  filterProjectsForPicker,
  useProjectPickerProjects,
  useProjectsByIds,
} from "../../core/projects/picker-projects";
import { useTeamsOptional } from "../../core/teams/context";
import { classNames } from "../../kit/class-names";
import { RetainWhileClosing } from "../../kit/dialog/retain-while-closing";
import { PickMenu } from "../../kit/menus/pick-menu";
import "./project-picker.css";

const creationCode = lazyModule(() => import("../../core/projects/create/create-dialog"));

interface ProjectPickerProps {
  value: string | null;
  onChange: (projectId: string | null) => void;
  lifeContext: LifeContext;
  teamId?: string | null;
  ariaLabel?: string;
}

export function ProjectPicker({ value, onChange, lifeContext, teamId = null, ariaLabel }: ProjectPickerProps) {
  const { t } = useTranslation();
  const { projects } = useProjectPickerProjects(lifeContext, teamId);
  const named = useProjectsByIds({ lifeContext, teamId }, [value]);
  const [isCreating, setCreating] = useState(false);
  const creation = useLazyModule(creationCode, isCreating);
  const teamName = useTeamsOptional()?.teams.find(({ id }) => id === teamId)?.name ?? "Team";
  const label = ariaLabel ?? t("Project");
  const chosen = named.projects.find((project) => project.id === value);
  const text = chosen?.title ?? t("+ Add project");
  const groups = () => [
    {
      id: "projects",
      options: projects.map(({ id, title, color }) => ({ value: id, label: title, icon: <Swatch color={color} /> })),
    },
  ];
  // Only select the new project if it is in the task's own workspace.
  const chooseCreated = (project: Project) => {
    if (filterProjectsForPicker([project], { lifeContext, teamId }).length > 0) {
      onChange(project.id);
    }
  };

  return (
    <div className="project-picker">
      <PickMenu
        label={label}
        buttonLabel={`${label}: ${text}`}
        searchLabel={t("Search projects")}
        className={classNames("ui-chip ui-chip--filter", !chosen && "is-unset")}
        groups={groups}
        isChosen={(id) => id === value}
        onPick={onChange}
        commands={[
          { label: t("No project"), onSelect: () => onChange(null) },
          { label: t("New project…"), onSelect: () => setCreating(true) },
        ]}
      >
        {chosen && <Swatch color={chosen.color} />}
        <span className="clip">{text}</span>
      </PickMenu>
      <RetainWhileClosing live={isCreating}>
        {creation && (
          <creation.ProjectCreateDialog
            open
            scope={{ lifeContext, teamId, teamName }}
            onCreated={chooseCreated}
            onClose={() => setCreating(false)}
          />
        )}
      </RetainWhileClosing>
    </div>
  );
}

const Swatch = ({ color }: { color: string }) => <i className="ui-dot" style={{ "--dot": drawnProjectColor(color) }} />;
