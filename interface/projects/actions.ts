import { msg } from "@shared/i18n/msg";
import { APP_LINK_ORIGIN, projectHref } from "@shared/links/routes";
import type { Project, ProjectStatus } from "@shared/productivity/projects";
import { copyTextToClipboard } from "../base/clipboard";
import { resolveErrorMessage } from "../base/error-messages";
import { t } from "../base/i18n";
import type { ContextMenuItem, ItemRisk } from "../kit/menus/context-menu-items";
import type { useToast } from "../kit/toasts/toast-provider";

type Audience = "viewer" | "archived" | "editor";

/** How a screen performs these actions. Its menu leaves out those that are undefined. */
export interface ProjectActionHost {
  toast: ReturnType<typeof useToast>["toast"];
  setStatus: (project: Project, status: ProjectStatus) => void;
  askToDelete: (project: Project) => void;
  saveTemplate?: () => void;
  requestApproval?: (() => void) | undefined;
}

interface ProjectAction extends ItemRisk {
  id: string;
  label: string;
  audiences: readonly Audience[];
  isOffered?: (project: Project, host: ProjectActionHost) => boolean;
  separatorBefore?: boolean;
  run: (project: Project, host: ProjectActionHost) => void;
}

const PROJECT_ACTIONS: readonly ProjectAction[] = [
  {
    id: "save-template",
    label: msg("Save as template"),
    audiences: ["editor"],
    isOffered: (_, host) => host.saveTemplate !== undefined,
    run: (_, host) => host.saveTemplate?.(),
  },
  {
    id: "copy-link",
    label: msg("Copy link"),
    audiences: ["viewer", "archived", "editor"],
    run: (project, { toast }) =>
      void copyTextToClipboard(APP_LINK_ORIGIN + projectHref(project)).then(
        () => toast.success(t("Link copied")),
        (failure) => toast.error(resolveErrorMessage(failure)),
      ),
  },
  {
    id: "request-approval",
    label: msg("Request approval…"),
    audiences: ["viewer", "editor"],
    isOffered: (_, host) => host.requestApproval !== undefined,
    run: (_, host) => host.requestApproval?.(),
  },
  {
    id: "complete",
    label: msg("Mark complete"),
    audiences: ["editor"],
    isOffered: ({ status }) => status !== "completed",
    separatorBefore: true,
    run: (project, host) => host.setStatus(project, "completed"),
  },
  {
    id: "reopen",
    label: msg("Reopen"),
    audiences: ["editor"],
    isOffered: ({ status }) => status === "completed",
    separatorBefore: true,
    run: (project, host) => host.setStatus(project, "active"),
  },
  {
    id: "archive",
    label: msg("Archive", { context: "action" }),
    audiences: ["editor"],
    caution: true,
    run: (project, host) => host.setStatus(project, "archived"),
  },
  {
    id: "unarchive",
    label: msg("Unarchive"),
    audiences: ["archived"],
    run: (project, host) => host.setStatus(project, "active"),
  },
  {
    id: "delete",
    label: msg("Delete project…"),
    audiences: ["archived", "editor"],
    destructive: true,
    run: (project, host) => host.askToDelete(project),
  },
];

export const projectMenuAudience = (status: ProjectStatus, canEdit: boolean): Audience =>
  canEdit ? (status === "archived" ? "archived" : "editor") : "viewer";

/** The menu itself adds the line above risky actions. */
export const buildProjectMenuItems = (project: Project, audience: Audience, host: ProjectActionHost) =>
  PROJECT_ACTIONS.filter(
    ({ audiences, isOffered }) => audiences.includes(audience) && (isOffered?.(project, host) ?? true),
  ).flatMap(({ id, label, caution, destructive, separatorBefore, run }): ContextMenuItem[] => [
    ...(separatorBefore ? [{ id: `before-${id}`, separator: true as const }] : []),
    { id, label: t(label, { context: "action" }), caution, destructive, onSelect: () => run(project, host) },
  ]);

export function projectStatusToast(title: string, status: ProjectStatus, openCount: number): string {
  if (status === "completed") {
    return openCount > 0 ? `${title} marked complete · ${openCount} tasks still open` : `${title} marked complete`;
  }
  return status === "archived" ? `${title} archived` : t("Project reopened");
}
