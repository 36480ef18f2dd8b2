import type { UserProfile } from "@shared/account/profile";
import { MAX_STORED_ACCOUNTS } from "@shared/account/profile";
import { resolveUserPrimaryLabel } from "@shared/teams/people";
import { createPortal } from "react-dom";
import { type ThemePreference, useThemePreference } from "../../app/theme";
import { resolveSavedAccountLabel } from "../../auth/accounts/labels";
import { useAuth } from "../../auth/auth-context";
import { useTranslation } from "../../base/i18n";
import { settingsHref } from "../../core/settings/nav";
import { useNavigateWithSettingsReturn } from "../../core/settings/use-navigate-with-settings-return";
import { Avatar } from "../../kit/avatar";
import { classNames } from "../../kit/class-names";
import { anchoredPopoverStyle } from "../../kit/floating/anchored-dialog-popover";
import type { AnchoredPopoverPosition } from "../../kit/floating/placement";
import { MenuItem, MenuSeparator } from "../../kit/menus/menu-item";
import { MenuRowAction, MenuRowWithAction } from "../../kit/menus/menu-row-with-action";
import type { RdMenu } from "../../kit/menus/use-rd-menu";
import { RdIcon } from "../../kit/rd-icon";
import type { AccountActions, OtherAccount } from "./use-account-actions";

export const USER_MENU_WIDTH = 260;

const NEXT_THEME: Readonly<Record<ThemePreference, ThemePreference>> = {
  system: "light",
  light: "dark",
  dark: "system",
};

interface UserMenuDropdownProps {
  menu: RdMenu;
  user: UserProfile;
  actions: AccountActions;
  position: AnchoredPopoverPosition;
}

export function UserMenuDropdown({ menu, user, actions, position }: UserMenuDropdownProps) {
  const { t } = useTranslation();
  const { accounts, isImpersonating } = useAuth();
  const theme = useThemePreference();
  const openSettings = useNavigateWithSettingsReturn();

  const leaveFor = (act: () => unknown) => menu.closeAnd(act, false);
  // Focus the menu's button first, because a closing dialog returns the focus to where it was.
  const ask = (question: () => void) => menu.closeAnd(question);
  const name = resolveUserPrimaryLabel(user.displayName, user.username);
  return createPortal(
    // biome-ignore lint/a11y/useAriaPropsSupportedByRole: the role is in the menu's props
    <div
      {...menu.menuProps}
      ref={menu.menuRef}
      className={classNames("ui-menu", "ui-floating", menu.menuMotionClass)}
      style={{ ...anchoredPopoverStyle(position), width: USER_MENU_WIDTH }}
      aria-label={t("Account")}
    >
      <MenuItem
        className="user-menu__identity"
        aria-label={t("Profile, {{name}}", { name })}
        aria-description={user.email}
        icon={
          <Avatar id={user.id} name={user.displayName} username={user.username} avatarUrl={user.avatarUrl} size="md" />
        }
        onClick={leaveFor(() => openSettings(settingsHref("profile")))}
      >
        <b className="clip">{name}</b>
        <span className="clip" data-email={user.email} aria-hidden="true" />
      </MenuItem>
      {(actions.otherAccounts.length > 0 || !isImpersonating) && (
        <>
          <MenuSeparator />
          <div className="ui-menu__head">{t("Switch account")}</div>
        </>
      )}
      {actions.otherAccounts.map((account) => (
        <OtherAccountRow
          key={account.userId}
          account={account}
          onSelect={actions.canSwitch ? leaveFor(() => actions.switchTo(account)) : undefined}
          onRemove={isImpersonating ? undefined : ask(() => actions.removal.ask(account))}
        />
      ))}
      {actions.canAddAccount && (
        <MenuItem icon={<RdIcon name="plus" size="sm" />} onClick={leaveFor(actions.addAccount)}>
          {t("Add account")}
        </MenuItem>
      )}
      {actions.isAtLimit && (
        <p className="ui-menu__note">
          {t("Account limit reached ({{MAX_STORED_ACCOUNTS}}). Remove one to add another.", { MAX_STORED_ACCOUNTS })}
        </p>
      )}
      <MenuSeparator />
      <MenuItem
        icon={<RdIcon name="moon" size="sm" />}
        end={<span className="end">{theme.label}</span>}
        onClick={() => theme.setPreference(NEXT_THEME[theme.preference])}
      >
        {t("Theme")}
      </MenuItem>
      <MenuItem icon={<RdIcon name="help" size="sm" />} onClick={leaveFor(() => openSettings(settingsHref("support")))}>
        {t("Help and support")}
      </MenuItem>
      <MenuSeparator />
      <MenuItem icon={<RdIcon name="logout" size="sm" />} onClick={ask(() => actions.askSignOut("one"))}>
        {t("Sign out")}
      </MenuItem>
      {accounts.length > 1 && (
        <MenuItem icon={<RdIcon name="logout" size="sm" />} onClick={ask(() => actions.askSignOut("all"))}>
          {t("Sign out of all accounts")}
        </MenuItem>
      )}
    </div>,
    document.body,
  );
}

/** The account's name in one line. Both halves of a long address are cut off, as either may tell it from others. */
export function AccountName({ name, email }: { name: string; email: string }) {
  if (name !== email) {
    return name;
  }
  const at = email.lastIndexOf("@");
  return (
    <span className="user-menu__email" title={email}>
      <span className="clip">{email.slice(0, at)}</span>
      <span className="clip">{email.slice(at)}</span>
    </span>
  );
}

interface OtherAccountRowProps {
  account: OtherAccount;
  onSelect: (() => void) | undefined;
  onRemove: (() => void) | undefined;
}

function OtherAccountRow({ account, onSelect, onRemove }: OtherAccountRowProps) {
  const { t } = useTranslation();
  const { userId, displayName, email, avatarUrl, name } = account;
  const label = resolveSavedAccountLabel(account);
  return (
    <MenuRowWithAction
      aria-label={t("Switch to {{label}} ({{email}})", { label, email })}
      aria-keyshortcuts={onRemove && "Delete"}
      onSelect={() => onSelect?.()}
      onKeyDown={({ key }) => key === "Delete" && onRemove?.()}
    >
      <Avatar id={userId} name={displayName} username={email} avatarUrl={avatarUrl} size="xs" />
      <span className="clip">
        <AccountName name={name} email={email} />
      </span>
      {onRemove && (
        <MenuRowAction icon="x" label={t("Remove {{label}} from this device", { label: name })} onSelect={onRemove} />
      )}
    </MenuRowWithAction>
  );
}
