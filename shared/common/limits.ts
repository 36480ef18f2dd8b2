/** Limits that the service enforces and that the interface checks before it sends a request. */

export const TASK_DRIVE_LINK_MAX = 10;
export const TASK_FIGMA_LINK_MAX = 10;
export const TASK_GITHUB_LINK_MAX = 10;
export const TASK_MEETING_LINK_MAX = 3;
export const CHANNEL_MESSAGE_MAX_ATTACHMENTS = 10;
export const MESSAGE_DRIVE_LINK_MAX = 10;

/** For titles of tasks, notes, projects and other items. */
export const TITLE_MAX_LENGTH = 200;
export const DESCRIPTION_MAX_LENGTH = 5000;
