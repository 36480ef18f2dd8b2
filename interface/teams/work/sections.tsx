import type { ComponentType } from "react";
import { lazyModule } from "../../base/lazy-module";
import { useTeamPage } from "../../core/teams/page-context";
import type { ProductivityScope } from "../../core/teams/productivity-scope";
import type { TeamWorkSection } from "../../core/teams/tabs";
import { useIsShown } from "../../kit";
import { type LazyPanel, lazyPanel } from "../page/lazy-panel";

type EmbeddedBody = ComponentType<{ scope: ProductivityScope }>;

function TeamScoped({ body: Body }: { body: EmbeddedBody }) {
  const { scope } = useTeamPage();
  return useIsShown() && <Body scope={scope} />;
}

/** A personal screen in its embedded form, bound to the team. */
const inTeamScope = <Name extends string>(
  load: () => Promise<Record<NoInfer<Name>, EmbeddedBody>>,
  name: Name,
): LazyPanel =>
  lazyModule<ComponentType>(async () => {
    const body = (await load())[name];
    return () => <TeamScoped body={body} />;
  });

export const WORK_SECTIONS: Partial<Record<TeamWorkSection, LazyPanel>> = {
  habits: inTeamScope(() => import("../../personal/habits/embedded"), "EmbeddedHabits"),
  goals: inTeamScope(() => import("../../personal/goals/page"), "EmbeddedGoals"),
  routines: inTeamScope(() => import("../../personal/routines/embedded"), "EmbeddedRoutines"),
  projects: lazyPanel(() => import("./projects-section"), "TeamWorkProjectsSection"),
};
