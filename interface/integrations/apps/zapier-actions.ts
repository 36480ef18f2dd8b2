import type { ZapierTeamView } from "@shared/integrations/zapier";
import { t } from "../../base/i18n";
import { useToast } from "../../kit/toasts/toast-provider";
import { connectedApps } from "../connected-apps";
import { useRowActions } from "../kit/use-row-actions";
import { zapierViews } from "../zapier-view";

/** Only reduces the count if the list contained the Zap, so calling it twice is harmless. */
function without(view: ZapierTeamView, id: string): ZapierTeamView {
  const apps = view.apps.filter((app) => app.id !== id);
  const subscriptions = view.subscriptions.filter((zap) => zap.id !== id);
  return {
    ...view,
    apps,
    subscriptions,
    appCount: Math.max(0, view.appCount - view.apps.length + apps.length),
    subscriptionCount: Math.max(0, view.subscriptionCount - view.subscriptions.length + subscriptions.length),
  };
}

/** Both functions for removing reject on errors. */
export function useZapierActions(teamId: string) {
  const { toast } = useToast();
  const { run, isBusy } = useRowActions();
  const remove = (id: string, send: () => Promise<unknown>) =>
    zapierViews.write({ turn: id, only: teamId, send, commit: (view) => without(view, id) });
  return {
    isBusy,
    removeApp: (id: string) =>
      run(id, {
        send: () => remove(id, () => window.zapier.revokeGrant(teamId, id)),
        onDone() {
          toast.success(t("Connected app disconnected"));
          // Only the service knows which Zaps have stopped together with the app.
          zapierViews.outdate(teamId);
          connectedApps.outdate();
        },
      }),
    removeSubscription: (id: string) =>
      run(id, {
        send: () => remove(id, () => window.zapier.deleteSubscription(teamId, id)),
        onDone: () => toast.success(t("Zap removed")),
      }),
  };
}
