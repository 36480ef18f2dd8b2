import { msg } from "@shared/i18n/msg";
import { WEB_BASE_URL } from "@shared/links/web-site";
import { openLinkExternally } from "../../app/links";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { OutsideLink } from "../../kit/outside-link";
import { RdIcon } from "../../kit/rd-icon";
import { SettingsSetGroup } from "../../kit/settings-rows";
import { IntegrationRow } from "../kit/rows";
import "./apps.css";

/** Empty if the build has no web site. There is no link to the guide then. */
export const ZAPIER_GUIDE_HREF = WEB_BASE_URL && `${WEB_BASE_URL}/guides/zapier`;

const ZAPIER_GUIDE_LINKS = [
  { anchor: "first-zap", label: msg("Your first Zap"), aria: msg("Your first Zap, in the setup guide") },
  { anchor: "triggers", label: msg("Triggers and actions"), aria: msg("Triggers and actions, in the setup guide") },
  { anchor: "troubleshooting", label: msg("Troubleshooting"), aria: msg("Troubleshooting, in the setup guide") },
];

export function ZapierGuideButton({ variant }: { variant: "secondary" | "ghost" }) {
  const { t } = useTranslation();
  return (
    <Button
      variant={variant}
      aria-label={t("Open the setup guide for Zapier in your browser")}
      onClick={() => openLinkExternally(ZAPIER_GUIDE_HREF)}
    >
      {t("Open the setup guide")}
      <RdIcon name="external" size="sm" />
    </Button>
  );
}

export function ZapierGuideCard({ variant }: { variant: "intro" | "compact" }) {
  const { t } = useTranslation();
  if (!ZAPIER_GUIDE_HREF) {
    return null;
  }
  const icon = <RdIcon name="book" />;
  return (
    <SettingsSetGroup>
      {variant === "intro" ? (
        <IntegrationRow
          icon={icon}
          title={t("Connecting starts in Zapier")}
          end={<ZapierGuideButton variant="secondary" />}
        />
      ) : (
        <IntegrationRow
          icon={icon}
          title={t("Turn on your first Zap")}
          meta={t("Zapier is connected. Make a Zap there that starts with Tarnivex.")}
        >
          <p className="zapier-guide__links">
            {ZAPIER_GUIDE_LINKS.map(({ anchor, label, aria }) => (
              <OutsideLink key={anchor} href={`${ZAPIER_GUIDE_HREF}#${anchor}`} label={t(aria)}>
                {t(label)}
                <RdIcon name="external" size="sm" />
              </OutsideLink>
            ))}
          </p>
        </IntegrationRow>
      )}
    </SettingsSetGroup>
  );
}
