import { WEB_BASE_URL } from "@shared/links/web-site";
import type { SupportTicketClientDiagnostics } from "@shared/support/tickets";
import { useWhatsNew } from "../../app/whats-new/store";
import { copyTextToClipboard } from "../../base/clipboard";
import { useTranslation } from "../../base/i18n";
import { BrandLogo } from "../../kit/brand-logo";
import { Button } from "../../kit/button";
import { OutsideLink } from "../../kit/outside-link";
import { SettingsPanelMeasure, SettingsPanelTitle, SettingsRow, SettingsSetGroup } from "../../kit/settings-rows";
import { useToast } from "../../kit/toasts/toast-provider";
import { buildDesktopSupportDiagnostics } from "../../support/diagnostics";
import { AboutUpdateRows } from "./update-rows";
import "./about-panel.css";

export function AboutSection() {
  const { t } = useTranslation();
  return (
    <SettingsPanelMeasure>
      <SettingsPanelTitle>
        <BrandLogo className="about-logo" />
      </SettingsPanelTitle>
      <SettingsSetGroup>
        <AboutUpdateRows />
        <AboutWhatsNewRow />
        <DiagnosticsRow />
      </SettingsSetGroup>
      {WEB_BASE_URL && (
        <p className="about-links">
          <OutsideLink href={`${WEB_BASE_URL}/terms`}>{t("Terms")}</OutsideLink>
          <OutsideLink href={`${WEB_BASE_URL}/privacy`}>{t("Privacy")}</OutsideLink>
        </p>
      )}
    </SettingsPanelMeasure>
  );
}

function AboutWhatsNewRow() {
  const { t } = useTranslation();
  const { hasUnseen, openDialog } = useWhatsNew();
  const title = (
    <>
      {t("What's new")}
      {hasUnseen && (
        <>
          <span className="ui-dot about-unread" aria-hidden="true" />
          <span className="sr">{t("(unread)")}</span>
        </>
      )}
    </>
  );
  return (
    <SettingsRow title={title} description={t("What changed in each update")}>
      <Button aria-label={t("View what's new")} onClick={openDialog}>
        {t("View")}
      </Button>
    </SettingsRow>
  );
}

/** For the support team, so it is always English. */
const formatAboutDiagnostics = ({ appVersion, platform, osVersion }: SupportTicketClientDiagnostics): string =>
  [`Tarnivex ${appVersion}`, `Platform: ${platform}`, ...(osVersion ? [`System: ${osVersion}`] : [])].join("\n");

function DiagnosticsRow() {
  const { t } = useTranslation();
  const { toast } = useToast();

  async function copy() {
    try {
      await copyTextToClipboard(formatAboutDiagnostics(await buildDesktopSupportDiagnostics()));
      toast.success(t("Diagnostics copied"));
    } catch {
      toast.error(t("Couldn't copy diagnostics."));
    }
  }

  return (
    <SettingsRow title={t("Diagnostics")} description={t("Version and system details for support.")}>
      <Button onClick={() => void copy()}>{t("Copy diagnostics")}</Button>
    </SettingsRow>
  );
}
