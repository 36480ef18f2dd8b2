import type { LifeContext } from "@shared/common/life-context";
import { useLocation } from "react-router";
import { useWorkspaceScope } from "../../../app/routes/use-workspace-scope";
import { useTranslation } from "../../../base/i18n";
import { useOpenPage } from "../../../base/open-page";
import { useOptionalCompany } from "../../../company/use-company";
import { useTeamsOptional } from "../../../core/teams/context";
import { otherLifeContext, useLifeContext } from "../../../data/life-context";
import { SquareAvatar } from "../../../kit/avatar";
import { useUnsavedChangesGuard } from "../../../kit/dialog/unsaved-changes";
import { useRdMenu } from "../../../kit/menus/use-rd-menu";
import { RdIcon } from "../../../kit/rd-icon";
import { resolveScopedCompanyName, resolveWorkspaceIdentity } from "./identity";
import { WorkspaceSwitcherMenu } from "./switcher-menu";
import "./switcher.css";

/** Shows the current workspace, and opens a menu with the others. */
export function WorkspaceSwitcher() {
  const { t } = useTranslation();
  const openPage = useOpenPage();
  const guard = useUnsavedChangesGuard();
  const { pathname } = useLocation();
  const scope = useWorkspaceScope();
  const { context, setContext } = useLifeContext();
  const teams = useTeamsOptional()?.teams ?? [];
  const companyName = resolveScopedCompanyName(useOptionalCompany()?.companies ?? [], scope);
  const menu = useRdMenu();
  const { label, initials, tone } = resolveWorkspaceIdentity({ scope, context, teams, companyName });

  // If the page doesn't change, the focus returns to this button.
  function goTo(href: string) {
    menu.close(href === pathname);
    guard(() => openPage(href));
  }

  function applyLifeContextSwitch(next: LifeContext) {
    menu.close(next === context && scope.kind === "personal");
    if (scope.kind === "personal") {
      setContext(next);
      return;
    }
    guard(() => {
      setContext(next);
      openPage("/home");
    });
  }

  return (
    <div ref={menu.rootRef} className="switcher-root" data-tour-target="scope-picker">
      <button
        {...menu.triggerProps}
        type="button"
        className="switcher"
        aria-label={t("Workspace: {{label}}", { label })}
        title={t("Double-click to switch Personal / Business")}
        onDoubleClick={() => applyLifeContextSwitch(otherLifeContext(context))}
      >
        <SquareAvatar tone={tone} text={initials} />
        <span className="clip">{label}</span>
        <RdIcon name="updown" size="sm" />
      </button>
      {menu.mounted && <WorkspaceSwitcherMenu menu={menu} onLifeContext={applyLifeContextSwitch} onNavigate={goTo} />}
    </div>
  );
}
