/*
 * Puts a fake of the main process's API on `window`, so that the client can run in tests. The
 * current session is a variable shared by the auth calls: signing in or calling the returned
 * `push` replaces it and tells the listeners. Most other defaults answer with empty lists, and a
 * test replaces single calls through `parts`.
 */
import type { UserProfile } from "@shared/account/profile";
import type { Bridge } from "@shared/ipc/bridge";
import type { AuthSessionChange, AuthSessionSnapshot } from "@shared/ipc/session";
import { DEFAULT_PLANNING_PREFS } from "@shared/productivity/planning-prefs";
import { dayKeyFromDate } from "../kit/dates/days";
import { skipSetupWizard } from "./first-run";

export const maja: UserProfile = {
  id: "7d9f3a52-0d55-4c5e-9c3f-6f0f6f3a1b10",
  email: "maja@harbourcycles.com",
  username: "maja",
  displayName: "Maja Lindqvist",
  avatarUrl: null,
  bio: null,
  showPresence: true,
  emailVerifiedAt: null,
  timeZone: null,
  passwordChangedAt: null,
  createdAt: "2026-01-05T08:00:00.000Z",
  updatedAt: "2026-01-05T08:00:00.000Z",
};

/**
 * Without a user the token isn't ready and no account is active. Pass `accessTokenReady` to get a
 * signed-in user whose token is still missing.
 */
export const sessionOf = (user: UserProfile | null, accessTokenReady = user !== null): AuthSessionSnapshot => ({
  user,
  accessTokenReady,
  accounts: [],
  activeUserId: user?.id ?? null,
});

export type BridgeParts = { [Name in keyof Bridge]?: Partial<Bridge[Name]> };

/**
 * Imitates a main process with one account. Like the real one, it pushes a new session before it answers the sign-in.
 */
export function installBridge(parts: BridgeParts = {}, signedIn: UserProfile | null = null) {
  let session = sessionOf(signedIn);
  skipSetupWizard(maja, signedIn);
  const listeners = new Set<(change: AuthSessionChange) => void>();
  const push = (change: AuthSessionChange) => {
    session = change;
    // The flag is set before the listeners run, because they may render the screens that the
    // wizard would cover.
    skipSetupWizard(change.user);
    for (const listener of listeners) {
      listener(change);
    }
  };
  // Subscribes to nothing and returns an unsubscribe function that does nothing.
  const silent = () => () => {};
  const signIn: Bridge["auth"]["login"] = async () => {
    // Credentials are ignored, and `maja` is signed in each time. The answer is built from
    // `session` after the push, so it carries the same state that the listeners received.
    push({ ...sessionOf(maja), reason: "sync" });
    return { status: "authenticated", ...session };
  };
  // Spreading `parts` first lets through namespaces that have no defaults here. Each namespace
  // below then replaces its entry, so it must spread its own part again, after the defaults. With
  // `tasks: { list }` given, the test's `list` wins and `listCategories` stays.
  const bridge = {
    ...parts,
    app: {
      platform: "linux",
      onRateLimited: silent,
      onHistoryCommand: silent,
      onWindowMaximizedChange: silent,
      ...parts.app,
    },
    auth: {
      login: signIn,
      register: signIn,
      getSession: async () => session,
      hasRefreshToken: async () => false,
      refresh: async () => session,
      async clearRememberedPassword() {},
      async logout() {
        // Signing out changes the session without a push, so only the caller learns of it.
        session = sessionOf(null);
        return session;
      },
      onSessionChanged(listener: (change: AuthSessionChange) => void) {
        listeners.add(listener);
        return () => listeners.delete(listener);
      },
      ...parts.auth,
    },
    tasks: { list: async () => ({ tasks: [] }), listCategories: async () => ({ categories: [] }), ...parts.tasks },
    habits: {
      list: async () => ({ habits: [] }),
      summary: async (from: string, to: string) => ({ habits: [], from, to }),
      ...parts.habits,
    },
    routines: {
      listToday: async () => ({ routines: [], date: dayKeyFromDate(new Date()) }),
      list: async () => ({ routines: [] }),
      ...parts.routines,
    },
    goals: { list: async () => ({ goals: [] }), ...parts.goals },
    planningPrefs: { get: async () => DEFAULT_PLANNING_PREFS, ...parts.planningPrefs },
    teams: { list: async () => ({ teams: [] }), ...parts.teams },
    integrations: { listCalendarConnections: async () => ({ connections: [] }), ...parts.integrations },
    savedFilters: { list: async () => ({ filters: [] }), ...parts.savedFilters },
    support: {
      listMyTickets: async () => ({ tickets: [], page: 1, pageSize: 50, total: 0, totalPages: 0 }),
      ...parts.support,
    },
    trustSafety: {
      listBlocks: async () => ({ blocks: [] }),
      getPendingAccountWarning: async () => ({ warning: null }),
      ...parts.trustSafety,
    },
    notifications: {
      onNavigate: silent,
      onChanged: silent,
      list: async () => ({ notifications: [], nextCursor: null }),
      getUnreadCount: async () => ({ count: 0 }),
      ...parts.notifications,
    },
  };
  // Whole namespaces are replaced on each install, but one that only an earlier install supplied
  // stays on `window`.
  Object.assign(window, bridge);
  return { push };
}
