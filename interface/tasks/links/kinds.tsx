import { msg } from "@shared/i18n/msg";
import type { Task } from "@shared/productivity/tasks";
import type { ComponentType, ReactNode, Ref } from "react";
import { FigmaIcon } from "../../integrations/figma/mark";
import { GithubIcon } from "../../integrations/github/mark";
import { RdIcon } from "../../kit/rd-icon";
import { TaskDetailFigmaLinks } from "./figma/section";
import { TaskDetailGithubLinks } from "./github/section";
import { TaskDetailMeetingLinks } from "./meetings/section";

export interface LinkSectionProps {
  /** Lets the "Add link" menu open the section's dialog or menu. */
  ref: Ref<{ startAdding: () => void }>;
}

/** A kind of link that users can add to a task. */
export interface TaskLinkKind {
  id: string;
  label: string;
  icon: ReactNode;
  linksOf: (task: Task) => readonly unknown[];
  teamOnly?: boolean;
  /** Always mounted. Gets the task and the user's rights from `useTaskPanel`. */
  Section: ComponentType<LinkSectionProps>;
}

/** In the order of the sections and the menu. */
const TASK_LINK_KINDS: readonly TaskLinkKind[] = [
  {
    id: "meeting",
    label: msg("Meeting"),
    icon: <RdIcon name="video" size="sm" />,
    linksOf: (task) => task.meetingLinks,
    Section: TaskDetailMeetingLinks,
  },
  {
    id: "figma",
    label: msg("Figma"),
    icon: <FigmaIcon size={10} />,
    linksOf: (task) => task.figmaLinks,
    Section: TaskDetailFigmaLinks,
  },
  {
    id: "github",
    label: msg("GitHub"),
    icon: <GithubIcon size={14} />,
    linksOf: (task) => task.githubLinks,
    teamOnly: true,
    Section: TaskDetailGithubLinks,
  },
];

export const taskLinkKindsIn = (inTeam: boolean) => TASK_LINK_KINDS.filter(({ teamOnly }) => inTeam || !teamOnly);

/**
 * The kinds in the "Add link" menu. Those that already have a link are left out, because their section has its own
 * button.
 */
export const resolveTaskDetailAddLinkKinds = (task: Task, canEdit: boolean, inTeam: boolean) =>
  canEdit ? taskLinkKindsIn(inTeam).filter(({ linksOf }) => linksOf(task).length === 0) : [];
