/** What the service enforces and the interface tells ahead of a request. Both sides read it here. */

export const TASK_DRIVE_LINK_MAX = 10;
export const TASK_FIGMA_LINK_MAX = 10;
export const TASK_GITHUB_LINK_MAX = 10;
export const TASK_MEETING_LINK_MAX = 3;
export const CHANNEL_MESSAGE_MAX_ATTACHMENTS = 10;
export const MESSAGE_DRIVE_LINK_MAX = 10;

/** Of tasks, and of the other things that a user makes. */
export const TITLE_MAX_LENGTH = 200;
export const DESCRIPTION_MAX_LENGTH = 5000;
