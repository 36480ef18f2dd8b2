import type { LifeContext } from "@shared/common/life-context";
import { useState } from "react";
import { useTranslation } from "../../base/i18n";
import { useProjectPickerProjects } from "../../core/projects/picker-projects";
import {
  Chip,
  classNames,
  FloatingMenu,
  filterByQuery,
  ListSearchField,
  MenuItem,
  MenuSeparator,
  shouldShowListSearch,
  useFloatingMenuPosition,
  useRdMenu,
} from "../../kit";
import "./project-picker.css";

const MENU_WIDTH = 240;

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
  const position = useFloatingMenuPosition(menu.mounted, menu.triggerRef, undefined, MENU_WIDTH);
  const { inert, onKeyDown } = menu.menuProps;
  const label = ariaLabel ?? t("Project");
  const chosen = projects.find((project) => project.id === value);
  const text = chosen?.title ?? t("+ Add project");
  const searchable = shouldShowListSearch(projects.length);
  const shown = filterByQuery(projects, searchable ? query : "", ({ title }) => [title]);
  const choose = (projectId: string | null) => () => {
    menu.close();
    onChange(projectId);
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
      {position && (
        <FloatingMenu
          ref={menu.menuRef}
          position={position}
          className={classNames("project-picker__menu", menu.menuMotionClass)}
          inert={inert}
          onKeyDown={onKeyDown}
        >
          {searchable && (
            <div data-rd-menu-autofocus>
              <ListSearchField
                size="sm"
                aria-label={t("Search projects")}
                placeholder={t("Search projects")}
                value={query}
                onChange={setQuery}
              />
            </div>
          )}
          <div id={menu.menuId} role="menu" aria-label={label}>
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
          </div>
        </FloatingMenu>
      )}
    </div>
  );
}

const Swatch = ({ color }: { color: string | null }) => (
  <i className="ui-dot" style={{ "--dot": color ?? undefined }} />
);
