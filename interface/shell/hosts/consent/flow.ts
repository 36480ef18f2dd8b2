import { getDefaultOAuthTeamSelection } from "@shared/integrations/outside-apps";
import { openLinkExternally } from "../../../app/links";
import { createBus } from "../../../base/bus";
import { resolveErrorMessage } from "../../../base/error-messages";
import { refreshAfterGrantCreated } from "../../../integrations/connected-apps";
import {
  approveFailurePatch,
  type ConsentState,
  canSubmitApprove,
  classifyLoadFailure,
  getConsentErrorCode,
  getRedirectToOpen,
  NO_CONSENT,
  pruneTeamSelection,
  toggleTeamSelection,
} from "./state";

export type ConsentFlow = ReturnType<typeof createConsentFlow>;

/** Handles requests of other apps for access, one at a time. Never log their ids: they give access to the requests. */
export function createConsentFlow(onDeclined: () => void) {
  const changed = createBus();
  const accepted = new Set<string>();
  let state = NO_CONSENT;
  /** A new object for each load, so that answers to earlier ones can be recognised. */
  let current: { id: string } | null = null;
  let queued: string | null = null;

  function change(part: Partial<ConsentState>): void {
    state = { ...state, ...part };
    changed.notify();
  }

  function reset(): void {
    current = null;
    change(NO_CONSENT);
  }

  async function load(id: string): Promise<void> {
    const loading = { id };
    current = loading;
    change({ ...NO_CONSENT, phase: "loading" });
    const outcome = await window.oauthProvider
      .getRequest(id)
      .then(
        (request) => ({ phase: "ready" as const, request, selected: getDefaultOAuthTeamSelection(request.teams) }),
        classifyLoadFailure,
      );
    if (current === loading) {
      change(outcome);
    }
  }

  function arrive(id: string): void {
    if (accepted.has(id)) {
      return;
    }
    if (state.phase === "submitting") {
      queued = id;
      return;
    }
    accepted.add(id);
    void load(id);
  }

  /** Called if the user's rights in the teams have changed since the request was loaded. */
  async function renewTeams(): Promise<void> {
    const shown = current;
    // Ignore an error here, because one is already shown below the list.
    const request = shown && (await window.oauthProvider.getRequest(shown.id).catch(() => null));
    if (request && current === shown) {
      change({ request, selected: pruneTeamSelection(request.teams, state.selected) });
    }
  }

  async function decide(
    send: (id: string) => ReturnType<typeof window.oauthProvider.deny>,
    succeeded: () => void,
    failed: (failure: unknown) => void,
  ): Promise<void> {
    const shown = current;
    if (!shown || state.phase !== "ready") {
      return;
    }
    change({ phase: "submitting", banner: null });
    try {
      // The app is waiting for the answer, even if the account has changed in the meantime.
      openLinkExternally(getRedirectToOpen(await send(shown.id)));
      if (current === shown) {
        succeeded();
      }
    } catch (failure) {
      if (current === shown) {
        failed(failure);
      }
    }
    const next = queued;
    queued = null;
    if (next) {
      arrive(next);
    }
  }

  return {
    subscribe: changed.subscribe,
    read: () => state,
    arrive,
    /** Drops the request, because the listed teams belong to another account. */
    abandon() {
      queued = null;
      reset();
    },
    close() {
      if (state.phase !== "submitting") {
        reset();
      }
    },
    retry: () => void (current && load(current.id)),
    toggleTeam(teamId: string) {
      if (state.phase === "ready" && state.request) {
        change({ selected: toggleTeamSelection(state.request.teams, state.selected, teamId), teamError: null });
      }
    },
    async approve() {
      if (!canSubmitApprove(state)) {
        return;
      }
      const teamIds = [...state.selected];
      change({ teamError: null });
      await decide(
        (id) => window.oauthProvider.approve(id, { teamIds }),
        () => {
          refreshAfterGrantCreated(teamIds);
          change({ phase: "done" });
        },
        (failure) => {
          change(approveFailurePatch(failure, teamIds));
          if (getConsentErrorCode(failure) === "OAUTH_TEAM_NOT_ALLOWED") {
            void renewTeams();
          }
        },
      );
    },
    deny: () =>
      decide(
        (id) => window.oauthProvider.deny(id),
        () => {
          onDeclined();
          reset();
        },
        (failure) =>
          getConsentErrorCode(failure) === "OAUTH_REQUEST_EXPIRED"
            ? reset()
            : change({ phase: "ready", banner: resolveErrorMessage(failure, "Could not decline this request") }),
      ),
  };
}
