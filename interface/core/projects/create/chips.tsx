import type { LifeContext } from "@shared/common/life-context";
import { msg } from "@shared/i18n/msg";
import { useTranslation } from "../../../base/i18n";
import { SquareAvatar } from "../../../kit/avatar";
import { Chip } from "../../../kit/chip";
import { MenuItem } from "../../../kit/menus/menu-item";
import { RdMenuPanel } from "../../../kit/menus/rd-menu-panel";
import { useRdMenu } from "../../../kit/menus/use-rd-menu";
import { RdIcon } from "../../../kit/rd-icon";
import { ProjectColorMenu, ProjectSwatch } from "../color-menu";
import { projectColorName } from "../colors";

export const ACCESS_CHOICES = {
  view: { label: msg("Everyone can view"), visibility: "public", memberAccess: "view" },
  edit: { label: msg("Everyone can edit"), visibility: "public", memberAccess: "edit" },
  private: { label: msg("Only me"), visibility: "private", memberAccess: "view" },
} as const;
export type AccessChoiceId = keyof typeof ACCESS_CHOICES;
const ACCESS_CHOICE_IDS: readonly AccessChoiceId[] = ["view", "edit", "private"];

interface ChipProps<Value> {
  value: Value;
  onChange: (value: Value) => void;
}

export function ColorChip({ value, onChange }: ChipProps<string>) {
  const menu = useRdMenu();
  return (
    <div ref={menu.rootRef}>
      <Chip as="button" {...menu.triggerProps} variant="filter" icon={<ProjectSwatch color={value} />}>
        {projectColorName(value)}
      </Chip>
      <ProjectColorMenu menu={menu} color={value} onPick={onChange} />
    </div>
  );
}

export function LifeContextChip({ value, onChange }: ChipProps<LifeContext>) {
  const { t } = useTranslation();
  const isPersonal = value === "personal";
  return (
    <Chip
      as="button"
      variant="filter"
      icon={<SquareAvatar size="xs" tone={isPersonal ? "c1" : "business"} text={isPersonal ? "P" : "B"} />}
      onClick={() => onChange(isPersonal ? "business" : "personal")}
    >
      {isPersonal ? t("Personal") : t("Business")}
    </Chip>
  );
}

export function AccessChip({ value, onChange }: ChipProps<AccessChoiceId>) {
  const { t } = useTranslation();
  const menu = useRdMenu();
  const heading = t("Who can see this project");
  return (
    <div ref={menu.rootRef}>
      <Chip
        as="button"
        {...menu.triggerProps}
        variant="filter"
        icon={<RdIcon name={value === "private" ? "lock" : "users"} size="sm" />}
      >
        {t(ACCESS_CHOICES[value].label)}
      </Chip>
      <RdMenuPanel menu={menu} label={heading} head={<div className="ui-menu__head">{heading}</div>}>
        {ACCESS_CHOICE_IDS.map((id) => (
          <MenuItem key={id} role="menuitemradio" checked={id === value} onClick={menu.closeAnd(() => onChange(id))}>
            {t(ACCESS_CHOICES[id].label)}
          </MenuItem>
        ))}
      </RdMenuPanel>
    </div>
  );
}
