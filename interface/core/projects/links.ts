import { teamDetailHref } from "@shared/links/routes";

/** The project templates of a team, or the user's own. */
export const projectTemplatesHref = (teamId?: string | null): string =>
  teamId
    ? teamDetailHref(teamId, { tab: "work", section: "templates", kind: "project" })
    : "/home/templates?kind=project";
