import { useTranslation } from "../../../base/i18n";
import { Button } from "../../../kit/button";
import { MenuItem, MenuSeparator } from "../../../kit/menus/menu-item";
import { RdMenuPanel } from "../../../kit/menus/rd-menu-panel";
import type { RdMenu } from "../../../kit/menus/use-rd-menu";
import { RdIcon } from "../../../kit/rd-icon";
import type { MeetingCreateOption } from "./create-options";
import { meetingLimitMessage } from "./model";
import { MeetingProviderIcon } from "./provider-icon";
import "./add-menu.css";

interface AddMeetingMenuProps {
  menu: RdMenu;
  options: readonly MeetingCreateOption[];
  atLimit: boolean;
  busy: boolean;
  onPaste: () => void;
  onSelect: (option: MeetingCreateOption) => void;
}

export function AddMeetingMenu({ menu, options, atLimit, busy, onPaste, onSelect }: AddMeetingMenuProps) {
  const { t } = useTranslation();
  return (
    <div className="add-meeting" ref={menu.rootRef}>
      <Button
        {...menu.triggerProps}
        variant="ghost"
        size="sm"
        disabled={atLimit}
        loading={busy}
        title={atLimit ? meetingLimitMessage() : undefined}
      >
        <RdIcon name="plus" size="sm" />
        {t("Add meeting")}
      </Button>
      <RdMenuPanel menu={menu} label={t("Add meeting")} align="end" width={300}>
        <MenuItem icon={<RdIcon name="link" size="sm" />} onClick={menu.closeAnd(onPaste)}>
          {t("Paste a link")}
        </MenuItem>
        {options.length > 0 && <MenuSeparator />}
        {options.map((option) => (
          <OptionItem key={option.id} option={option} onPick={menu.closeAnd(() => onSelect(option))} />
        ))}
      </RdMenuPanel>
    </div>
  );
}

function OptionItem({ option, onPick }: { option: MeetingCreateOption; onPick: () => void }) {
  const { t } = useTranslation();
  const { action, provider, label, connection, hint } = option;
  const disabled = action === "disabled";
  return (
    <MenuItem
      className={`add-meeting__option add-meeting__option--${action}`}
      icon={connection ? <MeetingProviderIcon provider={provider} size={16} /> : <RdIcon name="calendar" size="sm" />}
      aria-disabled={disabled || undefined}
      tabIndex={disabled ? -1 : undefined}
      onClick={disabled ? undefined : onPick}
    >
      {t(label)}
      {connection && <small className="clip">{connection.accountEmail}</small>}
      {hint && <small>{t(hint)}</small>}
    </MenuItem>
  );
}
