import type { TeamRole } from "@shared/teams/roles";
import { useAddressWriter } from "../../base/address-writer";
import { useTranslation } from "../../base/i18n";
import { Panel } from "../../base/lazy-panel";
import { useTeamPage } from "../../core/teams/page-context";
import {
  TEAM_SETTINGS_NAV,
  type TeamSettingsPanel,
  teamSettingsSearch,
  teamSettingsSectionAllowed,
  teamSettingsTitle,
} from "../../core/teams/settings/route";
import { Button } from "../../kit/button";
import { useUnsavedChangesGuard } from "../../kit/dialog/unsaved-changes";
import { IconButton } from "../../kit/icon-button";
import { filterNavEntries } from "../../kit/nav-entries";
import { WindowBarSlotContext } from "../../kit/page/window-bar-slot";
import { DetailPane } from "../../kit/panes/detail-pane";
import { RdIcon } from "../../kit/rd-icon";
import { SettingsSetHeading } from "../../kit/settings-rows";
import { EmbeddedSectionSkeleton } from "../../kit/states/skeleton";
import { TEAM_SETTINGS_PANEL_TABLE } from "../page/settings-panels";
import "./pane.css";

/** The panel to show. If the user may not open it, the general settings are shown. */
const allowedPanel = (panel: TeamSettingsPanel, role: TeamRole): TeamSettingsPanel =>
  teamSettingsSectionAllowed(panel, role) ? panel : "general";

export function TeamSettingsView({ panel }: { panel: TeamSettingsPanel }) {
  const shown = allowedPanel(panel, useTeamPage().callerRole);
  return <Panel key={shown} panel={TEAM_SETTINGS_PANEL_TABLE[shown]} fallback={<EmbeddedSectionSkeleton />} />;
}

export function TeamSettingsPane({ view }: { view: TeamSettingsPanel | "menu" | null }) {
  const { t } = useTranslation();
  const { callerRole } = useTeamPage();
  const write = useAddressWriter();
  const confirmLeave = useUnsavedChangesGuard();
  const moveTo = (next: Parameters<typeof teamSettingsSearch>[1]) =>
    confirmLeave(() =>
      write(({ pathname, params }) => pathname + teamSettingsSearch(`${params}`, next), { push: { state: null } }),
    );

  const panel = view && view !== "menu" ? allowedPanel(view, callerRole) : null;
  const title = panel ? teamSettingsTitle(panel, callerRole) : t("Team settings");
  const caption = (
    <>
      {panel && (
        <>
          <Button variant="ghost" size="sm" onClick={() => moveTo({ view: "menu" })}>
            <RdIcon name="left" size="sm" />
            {t("Settings")}
          </Button>
          <span aria-hidden="true">/</span>
        </>
      )}
      <b className="clip">{title}</b>
    </>
  );
  const expand = panel && (
    <IconButton
      icon="expand"
      label={t("Open as full page")}
      title
      onClick={() => moveTo({ view: panel, expanded: true })}
    />
  );
  return (
    <DetailPane
      open={view !== null}
      className="settings-pane"
      title={title}
      subjectKey={panel ?? "menu"}
      subjectId={panel ?? "menu"}
      caption={caption}
      headerActions={expand}
      closeLabel={t("Close settings")}
      onClose={() => moveTo(null)}
    >
      <WindowBarSlotContext value={null}>
        {panel ? (
          <TeamSettingsView panel={panel} />
        ) : (
          <SectionList callerRole={callerRole} onPick={(picked) => moveTo({ view: picked })} />
        )}
      </WindowBarSlotContext>
    </DetailPane>
  );
}

function SectionList({ callerRole, onPick }: { callerRole: TeamRole; onPick: (panel: TeamSettingsPanel) => void }) {
  const { t } = useTranslation();
  const entries = filterNavEntries(TEAM_SETTINGS_NAV, ({ id }) => teamSettingsSectionAllowed(id, callerRole));
  return (
    <div className="settings-menu">
      {entries.map((entry) =>
        entry.type === "group" ? (
          <SettingsSetHeading key={entry.label}>{t(entry.label)}</SettingsSetHeading>
        ) : (
          <button key={entry.item.id} type="button" className="rd-row" data-opens onClick={() => onPick(entry.item.id)}>
            <RdIcon name={entry.item.icon} size="sm" />
            <span className="clip">{teamSettingsTitle(entry.item.id, callerRole)}</span>
            <RdIcon name="right" size="sm" />
          </button>
        ),
      )}
    </div>
  );
}
