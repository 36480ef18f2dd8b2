import { msg } from "@shared/i18n/msg";
import type { Task } from "@shared/productivity/tasks";
import type { ComponentType, ReactNode, Ref } from "react";
import { FigmaIcon } from "../../integrations/figma/mark";
import { GithubIcon } from "../../integrations/github/mark";
import { RdIcon } from "../../kit";
import { TaskDetailFigmaLinks } from "./figma/section";
import { TaskDetailGithubLinks } from "./github/section";
import { TaskDetailMeetingLinks } from "./meetings/section";

export interface LinkSectionProps {
  /** Lets the "Add link" menu start the section's own way of adding: a dialog, or a menu. */
  ref: Ref<{ startAdding: () => void }>;
}

/** A kind of link that people add to a task. */
export interface TaskLinkKind {
  id: string;
  label: string;
  icon: ReactNode;
  linksOf: (task: Task) => readonly unknown[];
  teamOnly?: boolean;
  /** Always mounted; reads the task and the right to edit it with `useTaskPanel`. */
  Section: ComponentType<LinkSectionProps>;
}

/** In the order of the sections and of the menu: meetings, design files, code. */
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

/** A kind that has a link shows its section, with an add control of its own. */
export const resolveTaskDetailAddLinkKinds = (task: Task, canEdit: boolean, inTeam: boolean) =>
  canEdit ? taskLinkKindsIn(inTeam).filter(({ linksOf }) => linksOf(task).length === 0) : [];
