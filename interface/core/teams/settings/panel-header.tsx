import { useTranslation } from "../../../base/i18n";
import { PageHeader, type PageHeaderProps } from "../../../kit/page/page-header";
import { useTeamPage } from "../page-context";
import { useTeamSettingsHref } from "./route";

interface TeamSettingsPanelHeaderProps extends Pick<PageHeaderProps, "actions"> {
  title: string;
  /** Shown after the title. */
  count?: number;
  /** A page between "Team settings" and this one. */
  parent?: { to: string; label: string };
}

/** The path "Team settings / …". Shown in the window bar, or at the top of the side pane. */
export function TeamSettingsPanelHeader({ title, count, parent, actions }: TeamSettingsPanelHeaderProps) {
  const { t } = useTranslation();
  const hrefOf = useTeamSettingsHref(useTeamPage().team.id);
  const crumbs = [{ to: hrefOf("general"), label: t("Team settings") }, ...(parent ? [parent] : [])];
  return <PageHeader title={title} crumbs={crumbs} meta={count} actions={actions} />;
}
