import type { LifeContext } from "@shared/common/life-context";
import type { Project } from "@shared/productivity/projects";
import { useState } from "react";
import { useTranslation } from "../../base/i18n";
import { lazyModule, useLazyModule } from "../../base/lazy-module";
import { drawnProjectColor } from "../../core/projects/colors";
import { filterProjectsForPicker, useProjectPickerProjects } from "../../core/projects/picker-projects";
import { useTeamsOptional } from "../../core/teams/context";
import {
  Chip,
  classNames,
  filterByQuery,
  ListSearchField,
  MenuItem,
  MenuSeparator,
  RdFloatingMenu,
  RetainWhileClosing,
  shouldShowListSearch,
  useRdMenu,
} from "../../kit";
import "./project-picker.css";

const MENU_WIDTH = 240;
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
  const [query, setQuery] = useState("");
  const menu = useRdMenu();
  const [isCreating, setCreating] = useState(false);
  const creation = useLazyModule(creationCode, isCreating);
  const teamName = useTeamsOptional()?.teams.find(({ id }) => id === teamId)?.name ?? "Team";
  const label = ariaLabel ?? t("Project");
  const chosen = projects.find((project) => project.id === value);
  const text = chosen?.title ?? t("+ Add project");
  const searchable = shouldShowListSearch(projects.length);
  const shown = filterByQuery(projects, searchable ? query : "", ({ title }) => [title]);
  const choose = (projectId: string | null) => () => {
    menu.close();
    onChange(projectId);
  };
  // The dialog can put the project into the other workspace, where this task can't follow.
  const chooseCreated = (project: Project) => {
    if (filterProjectsForPicker([project], { lifeContext, teamId }).length > 0) {
      onChange(project.id);
    }
  };

  return (
    <div ref={menu.rootRef} className="project-picker">
      <Chip
        as="button"
        ref={menu.triggerRef}
        {...menu.triggerProps}
        variant="filter"
        className={classNames(!chosen && "is-unset")}
        icon={chosen && <Swatch color={chosen.color} />}
        aria-label={`${label}: ${text}`}
        onClick={menu.toggle}
      >
        <span className="clip">{text}</span>
      </Chip>
      <RdFloatingMenu
        menu={menu}
        label={label}
        width={MENU_WIDTH}
        head={
          searchable && (
            <div data-rd-menu-autofocus>
              <ListSearchField
                size="sm"
                aria-label={t("Search projects")}
                placeholder={t("Search projects")}
                value={query}
                onChange={setQuery}
              />
            </div>
          )
        }
      >
        {shown.map(({ id, title, color }) => (
          <MenuItem
            key={id}
            role="menuitemradio"
            checked={id === value}
            icon={<Swatch color={color} />}
            onClick={choose(id)}
          >
            {title}
          </MenuItem>
        ))}
        {shown.length > 0 && <MenuSeparator />}
        <MenuItem onClick={choose(null)}>{t("No project")}</MenuItem>
        <MenuItem
          onClick={() => {
            menu.close();
            setCreating(true);
          }}
        >
          {t("New project…")}
        </MenuItem>
      </RdFloatingMenu>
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
