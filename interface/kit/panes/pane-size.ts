import { clamp } from "@shared/common/clamp";

export interface PaneSizePreset {
  /** Stored for the device, not for each user. */
  storageKey: string;
  cssVarName: `--${string}`;
  defaultSize: number;
  minSize: number;
  maxSize: number;
  /** "vertical" changes the height. */
  axis: "horizontal" | "vertical";
  /** The initial size, if it differs from the one after a reset. */
  resolveDefaultSize?: () => number;
}

/** Used to calculate the initial height of panes. */
const REFERENCE_VIEWPORT_HEIGHT = 800;

export const resolveTeamsDetailPanelDefaultHeight = (height: number): number => clamp(height - 260, 320, 420);
export const resolveSupportThreadDefaultHeight = (height: number): number => clamp(Math.round(height - 280), 280, 960);

const across = { axis: "horizontal" } as const;
const upright = { axis: "vertical" } as const;

export const DASHBOARD_SIDEBAR_RESIZE: PaneSizePreset = {
  ...across,
  storageKey: "tarnivex.dashboard.sidebar-width.v2",
  cssVarName: "--dashboard-sidebar-width",
  defaultSize: 236,
  minSize: 180,
  maxSize: 360,
};
export const NOTES_LIST_PANE_RESIZE: PaneSizePreset = {
  ...across,
  storageKey: "tarnivex.notes.list-pane-width",
  cssVarName: "--layout-list-pane-width",
  defaultSize: 280,
  minSize: 220,
  maxSize: 420,
};
export const TEAMS_CHANNEL_LIST_RESIZE: PaneSizePreset = {
  ...across,
  storageKey: "tarnivex.teams.channel-list-width",
  cssVarName: "--teams-collab-list-width",
  defaultSize: 280,
  minSize: 220,
  maxSize: 420,
};
export const TEAMS_INFO_SIDEBAR_RESIZE: PaneSizePreset = {
  ...across,
  storageKey: "tarnivex.teams.info-sidebar-width",
  cssVarName: "--teams-collab-info-width",
  defaultSize: 300,
  minSize: 240,
  maxSize: 480,
};
export const INBOX_LIST_PANE_RESIZE: PaneSizePreset = {
  ...across,
  storageKey: "tarnivex.inbox.list-pane-width",
  cssVarName: "--inbox-list-pane-width",
  defaultSize: 380,
  minSize: 300,
  maxSize: 520,
};
export const TEAMS_VOICE_PANEL_HEIGHT_RESIZE: PaneSizePreset = {
  ...upright,
  storageKey: "tarnivex.teams.voice-panel-height",
  cssVarName: "--teams-collab-panel-height",
  defaultSize: 420,
  minSize: 320,
  maxSize: 960,
  resolveDefaultSize: () => resolveTeamsDetailPanelDefaultHeight(REFERENCE_VIEWPORT_HEIGHT),
};
export const SUPPORT_TICKET_THREAD_HEIGHT_RESIZE: PaneSizePreset = {
  ...upright,
  storageKey: "tarnivex.support.ticket-thread-height.v2",
  cssVarName: "--support-thread-height",
  defaultSize: 560,
  minSize: 280,
  maxSize: 960,
  resolveDefaultSize: () => resolveSupportThreadDefaultHeight(REFERENCE_VIEWPORT_HEIGHT),
};
