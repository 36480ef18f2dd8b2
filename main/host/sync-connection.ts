import { extractDetails } from "@shared/errors/read-error";
import type { SyncStatus } from "@shared/ipc/host";
import { apiBaseToSyncStreamUrl, consumeSyncSseBuffer, SYNC_STREAM_IDLE_TIMEOUT_MS } from "@shared/sync/events";
import { net, powerMonitor } from "electron";
import { isApiNetworkDown, onApiNetworkChanged, recordApiOutcome } from "../api/network-state";
import type { AuthSessionManager } from "../auth/session";
import { handleRequests } from "../services/handle";
import {
  getMainRateLimitBackoffUntilMs,
  isMainRateLimitBackoffActive,
  noteMainRateLimitedFromError,
} from "../services/rate-limit";
import { forgetInflight } from "../services/shared-reads";
import { push } from "./push";
import { resolveSyncSessionAction } from "./sync-session-action";
import { getMainWindow } from "./window/main-window";

const SYNC_DISCONNECT_BROADCAST_DEBOUNCE_MS = 3000;
const RECONNECT_BASE_MS = 5000;
const RECONNECT_MAX_MS = 120_000;
const OFFLINE_RECONNECT_MS = 30_000;
const MIN_RATE_LIMIT_WAIT_MS = 1000;

const createSyncRateLimitedError = (details: unknown): Error =>
  Object.assign(new Error("Too many attempts"), { code: "RATE_LIMITED", details });

const rateLimitWait = () => Math.max(MIN_RATE_LIMIT_WAIT_MS, getMainRateLimitBackoffUntilMs() - Date.now());

async function noteRateLimit(response: Response): Promise<void> {
  const body: unknown = await response.json().catch(() => null);
  noteMainRateLimitedFromError(createSyncRateLimitedError(extractDetails(body) ?? { retryAfterSeconds: 60 }));
}

/** Keeps one request open on which the service tells what has changed, for as long as somebody is signed in. */
export class SyncConnectionManager {
  /** The current attempt's. One that is no longer current changes nothing. */
  private abortController: AbortController | null = null;
  private reconnectAttempt = 0;
  private reconnectTimer: NodeJS.Timeout | undefined;
  private idleTimer: NodeJS.Timeout | undefined;
  private disconnectBroadcastTimer: NodeJS.Timeout | undefined;
  private stopped = true;
  private connected = false;
  /** Waits for the session that it has asked to refresh itself. */
  private refreshing = false;
  /** For a while nobody has listened in this user's name, and the service doesn't tell an event twice. */
  private missedEvents = false;
  private syncedUserId: string | null = null;

  readonly dispose = onApiNetworkChanged(() => this.broadcastConnection());

  constructor(
    private readonly authSession: Pick<AuthSessionManager, "getAccessToken" | "refresh">,
    private readonly apiBaseUrl: string,
  ) {}

  isConnected = (): boolean => this.connected;
  getStatus = (): SyncStatus => ({ connected: this.connected, networkDown: isApiNetworkDown() });

  followSession(nextUserId: string | null, restartSync?: boolean): void {
    const { syncedUserId, connected: isConnected } = this;
    // The refresh that a refused stream asked for is no reason to try again at once: it may be refused for ever.
    const restart = this.refreshing ? false : restartSync;
    const action = resolveSyncSessionAction({ syncedUserId, nextUserId, restartSync: restart, isConnected });
    this.syncedUserId = nextUserId;
    this.missedEvents &&= nextUserId === syncedUserId;
    if (action === "stop") {
      this.stop();
    } else if (action === "restart") {
      this.forceRestart();
    }
  }

  /** After sleep or on another network a stream may look open and be dead, and a wait has lost its reason. */
  readonly reconnect = (): void => {
    if (!this.stopped) {
      this.missedEvents = true;
      this.forceRestart();
    }
  };

  forceRestart(): void {
    this.stop();
    this.reconnectAttempt = 0;
    this.stopped = false;
    void this.connect();
  }

  stop(): void {
    this.stopped = true;
    this.setConnected(false);
    clearTimeout(this.idleTimer);
    this.clearReconnectTimer();
    this.abortController?.abort();
    this.abortController = null;
  }

  private clearReconnectTimer(): void {
    clearTimeout(this.reconnectTimer);
    this.reconnectTimer = undefined;
  }

  /** The first wins: whatever else goes wrong meanwhile doesn't put it off. */
  private scheduleReconnect(delay?: number): void {
    if (this.stopped || this.reconnectTimer) {
      return;
    }
    this.missedEvents = true;
    const online = net.isOnline();
    const backoff = Math.min(RECONNECT_MAX_MS, RECONNECT_BASE_MS * 2 ** this.reconnectAttempt);
    this.reconnectAttempt += online ? 1 : 0;
    this.reconnectTimer = setTimeout(
      () => {
        this.reconnectTimer = undefined;
        void this.connect();
      },
      delay ?? (online ? backoff : OFFLINE_RECONNECT_MS),
    );
  }

  private async connect(): Promise<void> {
    if (this.stopped || this.abortController) {
      return;
    }
    const token = this.authSession.getAccessToken();
    if (!net.isOnline()) {
      this.scheduleReconnect(OFFLINE_RECONNECT_MS);
    } else if (isMainRateLimitBackoffActive()) {
      this.scheduleReconnect(rateLimitWait());
    } else if (!token) {
      this.scheduleReconnect(RECONNECT_BASE_MS);
    } else {
      await this.attempt(token, new AbortController());
    }
  }

  private async attempt(token: string, attempt: AbortController): Promise<void> {
    this.abortController = attempt;
    const isCurrent = () => this.abortController === attempt;
    try {
      const response = await fetch(apiBaseToSyncStreamUrl(this.apiBaseUrl), {
        headers: { Authorization: `Bearer ${token}`, Accept: "text/event-stream" },
        signal: attempt.signal,
      });
      const delay = await this.follow(response, attempt);
      if (isCurrent()) {
        this.scheduleReconnect(delay);
      }
    } catch (failure) {
      if (isCurrent()) {
        recordApiOutcome(failure);
        this.broadcastConnection();
        this.scheduleReconnect();
      }
    }
    // Nobody reads on: the answer's connection must not stay open.
    attempt.abort();
    if (isCurrent()) {
      this.abortController = null;
      this.setConnected(false);
      clearTimeout(this.idleTimer);
    }
  }

  /** Ends with the stream. Answers how long to wait before the next one, unless the usual time will do. */
  private async follow(response: Response, attempt: AbortController): Promise<number | undefined> {
    // It may have been given up in the very moment of its answer.
    attempt.signal.throwIfAborted();
    if (response.status === 429) {
      await noteRateLimit(response);
      return rateLimitWait();
    }
    if (response.status === 401) {
      await this.refreshSession();
      return RECONNECT_BASE_MS;
    }
    if (response.ok && response.body) {
      this.reconnectAttempt = 0;
      recordApiOutcome();
      this.setConnected(true);
      if (this.missedEvents) {
        this.missedEvents = false;
        push(getMainWindow(), "sync:resumed", undefined);
      }
      await this.readEventStream(response.body, attempt);
    }
    return undefined;
  }

  private async refreshSession(): Promise<void> {
    this.refreshing = true;
    try {
      await this.authSession.refresh();
    } finally {
      this.refreshing = false;
    }
  }

  private resetIdleTimer(attempt: AbortController): void {
    clearTimeout(this.idleTimer);
    this.idleTimer = setTimeout(() => attempt.abort(), SYNC_STREAM_IDLE_TIMEOUT_MS);
  }

  private async readEventStream(body: ReadableStream<Uint8Array>, attempt: AbortController): Promise<void> {
    const decoder = new TextDecoder();
    let buffer = "";
    this.resetIdleTimer(attempt);
    for await (const chunk of body) {
      if (attempt.signal.aborted) {
        return;
      }
      this.resetIdleTimer(attempt);
      buffer += decoder.decode(chunk, { stream: true });
      buffer = consumeSyncSseBuffer(buffer, (event) => {
        // The read that the event calls for must not join one from before it.
        forgetInflight();
        push(getMainWindow(), "sync:event", event);
      });
    }
  }

  private broadcastConnection(): void {
    push(getMainWindow(), "sync:connectionChanged", this.getStatus());
  }

  /** A connection that is back within the delay is never told to have been lost. */
  private setConnected(next: boolean): void {
    if (next) {
      this.clearDisconnectBroadcastTimer();
    }
    if (next === this.connected) {
      return;
    }
    this.connected = next;
    if (next || this.stopped) {
      this.clearDisconnectBroadcastTimer();
      this.broadcastConnection();
    } else {
      this.disconnectBroadcastTimer ??= setTimeout(() => {
        this.disconnectBroadcastTimer = undefined;
        this.broadcastConnection();
      }, SYNC_DISCONNECT_BROADCAST_DEBOUNCE_MS);
    }
  }

  private clearDisconnectBroadcastTimer(): void {
    clearTimeout(this.disconnectBroadcastTimer);
    this.disconnectBroadcastTimer = undefined;
  }
}

export function registerSyncHandlers(syncConnection: SyncConnectionManager): void {
  handleRequests("sync", { getStatus: syncConnection.getStatus, reconnect: syncConnection.reconnect });
  powerMonitor.on("resume", syncConnection.reconnect);
}
