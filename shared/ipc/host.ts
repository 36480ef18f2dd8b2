import type { UpdateBootMode, UpdatePolicyView, UpdatePreferences, UpdateStatus } from "../updates";

export interface LaunchAtLogin {
  /** Only an installed client can start by itself. */
  supported: boolean;
  openAtLogin: boolean;
}

export interface AppRequests {
  getVersion(): string;
  getVersionLabel(): string;
  getAnimationSettings(): { animationsEnabled: boolean };
  getLaunchAtLogin(): LaunchAtLogin;
  /** Answers the state after the change. */
  setLaunchAtLogin(openAtLogin: boolean): LaunchAtLogin;
  setBackgroundMaterial(material?: string): void;
  /** What is no supported locale changes nothing. */
  setLanguage(locale: string): null;
  writeClipboardText(text: string): void;
  readClipboardText(): string;
}

export interface WindowRequests {
  minimize(): void;
  /** Answers the new state. */
  toggleMaximize(): boolean;
  close(): void;
  /** To "window:closeRequested". Without an answer the window closes after a moment. */
  answerClose(mayClose: boolean): void;
  isMaximized(): boolean;
}

export interface LogFile {
  filename: string;
  mimeType: string;
  bytes: Uint8Array;
}

export interface DiagnosticsRequests {
  logRendererError(message: string, stack?: string): null;
  getLogSummary(): { path: string; sizeBytes: number } | null;
  getLogFileForUpload(): LogFile | null;
}

export interface SyncStatus {
  connected: boolean;
  /** The service is out of reach over the network. */
  networkDown: boolean;
}

export interface SyncRequests {
  getStatus(): SyncStatus;
  /** Opens the event stream anew, at once. */
  reconnect(): void;
}

export interface CaptureSource {
  id: string;
  name: string;
  type: "screen" | "window";
  thumbnailDataUrl: string;
  appIconDataUrl: string | null;
}

export interface ScreenCaptureRequests {
  listSources(): CaptureSource[];
  /** The next capture gets this source, once. */
  setPendingSource(sourceId: string | null): null;
}

export interface UpdaterRequests {
  check(): UpdateStatus;
  download(): UpdateStatus;
  install(): null;
  getStatus(): UpdateStatus;
  getBootMode(): UpdateBootMode;
  clearUpdateBoot(): void;
  getPreferences(): UpdatePreferences;
  setAutoDownload(autoDownload: boolean): UpdatePreferences;
  getPolicyState(): UpdatePolicyView;
  /** The countdown to a forced restart stands still during a call. */
  setCallActive(active: boolean): null;
  openInstaller(): null;
}
