import { t, useTranslation } from "../../../base/i18n";
import { getCloudProvider } from "../../../integrations/cloud/providers";
import { Button } from "../../../kit/button";
import { MenuItem, MenuSeparator } from "../../../kit/menus/menu-item";
import { RdMenuPanel } from "../../../kit/menus/rd-menu-panel";
import { useRdMenu } from "../../../kit/menus/use-rd-menu";
import { RdIcon } from "../../../kit/rd-icon";
import type { CloudLinks, LinkableProvider } from "./use-cloud";
import "./link-from-menu.css";

/** Wide enough for most e-mail addresses. */
const MENU_WIDTH = 340;

interface LinkFromMenuProps {
  cloud: CloudLinks;
  variant?: "secondary" | "ghost";
  size?: "sm" | "md";
}

/** A menu with all providers. If none of a provider's accounts is connected, its picker offers to connect one. */
export function LinkFromMenu({ cloud, variant, size }: LinkFromMenuProps) {
  const { t } = useTranslation();
  const menu = useRdMenu();
  return (
    <div className="link-from" ref={menu.rootRef}>
      <Button
        {...menu.triggerProps}
        variant={variant}
        size={size}
        loading={cloud.linkingFile !== null}
        loadingLabel={t("Linking…")}
      >
        <RdIcon name="link" size="sm" />
        {t("Link from…")}
      </Button>
      <RdMenuPanel menu={menu} label={t("Link from")} width={MENU_WIDTH}>
        {cloud.providers.map((provider) => (
          <ProviderItem
            key={provider.id}
            provider={provider}
            onPick={menu.closeAnd(() => cloud.openPicker(provider.id))}
          />
        ))}
        {cloud.providers.some(({ isConnected }) => isConnected) && (
          <>
            <MenuSeparator />
            <MenuItem icon={<RdIcon name="settings" size="sm" />} onClick={menu.closeAnd(cloud.manageAccounts)}>
              {t("Manage accounts")}
            </MenuItem>
          </>
        )}
      </RdMenuPanel>
    </div>
  );
}

function ProviderItem({ provider, onPick }: { provider: LinkableProvider; onPick: () => void }) {
  const { Icon, label } = getCloudProvider(provider.id);
  return (
    <MenuItem
      icon={<Icon size={16} />}
      aria-label={nameOf(provider, label)}
      end={provider.account && <span className="end clip ui-menu__note link-from__account"> {provider.account}</span>}
      onClick={onPick}
    >
      {label}
    </MenuItem>
  );
}

function nameOf({ isConnected, account }: LinkableProvider, label: string): string {
  if (!isConnected) {
    return t("Link from {{label}}", { label });
  }
  return account ? t("Pick from {{label}}, {{account}}", { label, account }) : t("Pick from {{label}}", { label });
}
