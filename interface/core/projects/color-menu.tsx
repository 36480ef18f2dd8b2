import { useTranslation } from "../../base/i18n";
import { RdMenuPanel } from "../../kit/menus/rd-menu-panel";
import type { RdMenu } from "../../kit/menus/use-rd-menu";
import { drawnProjectColor, PROJECT_COLOR_OPTIONS } from "./colors";
import "./color-menu.css";

const MENU_WIDTH = 260;

export const ProjectSwatch = ({ color }: { color: string }) => (
  <i className="project-swatch" style={{ "--dot": drawnProjectColor(color) }} aria-hidden="true" />
);

interface ProjectColorMenuProps {
  menu: RdMenu;
  color: string;
  onPick: (color: string) => void;
}

export function ProjectColorMenu({ menu, color: current, onPick }: ProjectColorMenuProps) {
  const { t } = useTranslation();
  return (
    <RdMenuPanel menu={menu} label={t("Color")} width={MENU_WIDTH} className="project-colors">
      {PROJECT_COLOR_OPTIONS.map(({ name, color }) => (
        <button
          key={color}
          type="button"
          role="menuitemradio"
          aria-checked={color === current.toLowerCase()}
          title={name}
          onClick={menu.closeAnd(() => onPick(color))}
        >
          <ProjectSwatch color={color} />
        </button>
      ))}
    </RdMenuPanel>
  );
}
