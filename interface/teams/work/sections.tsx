/*
 * Maps every work section to a panel that loads its module on demand. Modules with a component of
 * their own go through `lazyPanel`. Bodies that expect a `scope` prop go through `inTeamScope`,
 * and `TeamScoped` then reads the scope from the team page context when it renders.
 */
import type { ComponentType } from "react";
import { lazyModule } from "../../base/lazy-module";
import { type LazyPanel, lazyPanel } from "../../base/lazy-panel";
import { useTeamPage } from "../../core/teams/page-context";
import type { TeamProductivityScope } from "../../core/teams/productivity-scope";
import type { TeamWorkSection } from "../../core/teams/tabs";
import { useIsShown } from "../../kit/page/kept";

type EmbeddedBody = ComponentType<{ scope: TeamProductivityScope }>;

function TeamScoped({ body: Body }: { body: EmbeddedBody }) {
  const { scope } = useTeamPage();
  return useIsShown() && <Body scope={scope} />;
}

/** Passes the team's scope to a personal page. */
const inTeamScope = <Name extends string>(
  load: () => Promise<Record<NoInfer<Name>, EmbeddedBody>>,
  name: Name,
): LazyPanel =>
  lazyModule<ComponentType>(async () => {
    // The wrapper is made while loading, not while rendering. A new component type on each render
    // would make React remount the body.
    const body = (await load())[name];
    return () => <TeamScoped body={body} />;
  });

/**
 * The record type demands an entry for each section, and `name` must match an export of the loaded
 * module.
 */
export const WORK_SECTIONS: Readonly<Record<TeamWorkSection, LazyPanel>> = {
  tasks: lazyPanel(() => import("./tasks-section"), "TeamWorkTasksSection"),
  habits: inTeamScope(() => import("../../personal/habits/embedded"), "EmbeddedHabits"),
  goals: inTeamScope(() => import("../../personal/goals/page"), "EmbeddedGoals"),
  routines: inTeamScope(() => import("../../personal/routines/embedded"), "EmbeddedRoutines"),
  recurring: inTeamScope(() => import("../../personal/recurring/page"), "EmbeddedRecurringTasks"),
  projects: lazyPanel(() => import("./projects-section"), "TeamWorkProjectsSection"),
  notes: lazyPanel(() => import("../../workspace/notes/section"), "TeamWorkNotesSection"),
  files: lazyPanel(() => import("../../workspace/files/page/section"), "TeamWorkFilesSection"),
  templates: inTeamScope(() => import("../templates/section"), "EmbeddedTeamTemplates"),
};
