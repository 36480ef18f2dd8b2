import { memo, useMemo } from "react";
import type { WorkspaceScope } from "../../app/routes/scope";
import { useTranslation } from "../../base/i18n";
import { formatSidebarCount } from "../../kit/sidebar-count";
import { useUnfilteredTasks } from "../../tasks/store/use-unfiltered-tasks";
import { countOpenTasks, PERSONAL_NAV_GROUPS, resolveSidebarNavHref } from "./personal-nav";
import { SidebarNavLink, type SidebarNavLinkProps } from "./sidebar-nav-link";
import { SidebarSection } from "./sidebar-section";

export const PersonalSidebarNav = memo(function PersonalSidebarNav({ scope }: { scope: WorkspaceScope }) {
  const { t } = useTranslation();
  return PERSONAL_NAV_GROUPS.map(({ id, label, items }) => (
    <SidebarSection key={id} label={t(label ?? "Workspace")} headless={!label}>
      {items.map((item) => {
        const Row = item.count === "tasks" ? OpenTasksLink : SidebarNavLink;
        const { id, label, icon, end, tourTarget } = item;
        return <Row key={id} to={resolveSidebarNavHref(item, scope)} label={t(label)} {...{ icon, end, tourTarget }} />;
      })}
    </SidebarSection>
  ));
});

/** A component of its own, so that a changed task only redraws this row. */
function OpenTasksLink(link: SidebarNavLinkProps) {
  const { tasks } = useUnfilteredTasks();
  const count = useMemo(() => countOpenTasks(tasks), [tasks]);
  return <SidebarNavLink {...link} count={formatSidebarCount(count)} />;
}
