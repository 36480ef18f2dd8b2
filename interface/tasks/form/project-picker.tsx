import type { LifeContext } from "@shared/common/life-context";
import { useState } from "react";
import { createPortal } from "react-dom";
import { useTranslation } from "../../app/i18n";
import {
  Chip,
  classNames,
  filterByQuery,
  ListSearchField,
  MenuItem,
  MenuSeparator,
  shouldShowListSearch,
  useFloatingMenuPosition,
  useRdMenu,
} from "../../kit";
import { OWN_EVENTS } from "../../kit/floating/own-events";
import { useProjectPickerProjects } from "../../projects/picker-projects";
import "../../kit/floating/popover.css";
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
  // At the end of the document: a dialog's body would cut it off.
  const position = useFloatingMenuPosition(menu.mounted, menu.triggerRef, undefined, MENU_WIDTH);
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
      {position &&
        createPortal(
          // biome-ignore lint/a11y/useAriaPropsSupportedByRole: the role is among the menu's own properties
          <div
            {...OWN_EVENTS}
            {...menu.menuProps}
            ref={menu.menuRef}
            className={classNames("ui-menu ui-floating project-picker__menu", menu.menuMotionClass)}
            style={{
              top: position.top,
              left: position.left,
              width: position.width,
              maxHeight: position.maxHeight,
              transform: position.transform,
            }}
            aria-label={label}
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
          </div>,
          document.body,
        )}
    </div>
  );
}

const Swatch = ({ color }: { color: string | null }) => (
  <i className="ui-dot" style={{ "--dot": color ?? undefined }} />
);
