/*
 * Connects one consent flow to the React tree. Requests that arrive through `window.oauthProvider`
 * go to `flow.arrive`, an account session reset goes to `flow.abandon`, and the state that the
 * flow publishes decides whether the dialog is rendered.
 */
import { useEffect, useState, useSyncExternalStore } from "react";
import { t } from "../../../base/i18n";
import { lazyModule, useLazyModule } from "../../../base/lazy-module";
import { subscribeAccountSessionReset } from "../../../data/session-buses";
import { RetainWhileClosing } from "../../../kit/dialog/retain-while-closing";
import { useToast } from "../../../kit/toasts/toast-provider";
import { createConsentFlow } from "./flow";

const dialogCode = lazyModule(() => import("./dialog"));

export function OAuthConsentHost() {
  const { state, flow } = useOAuthConsent();
  const live = state.phase !== "idle";
  const code = useLazyModule(dialogCode, live);
  return (
    <RetainWhileClosing live={live}>
      {code && <code.OAuthConsentDialog open state={state} flow={flow} />}
    </RetainWhileClosing>
  );
}

function useOAuthConsent() {
  const { accountToast } = useToast();
  // The initializer function keeps one flow for the life of the host, so the effects below don't
  // subscribe again on each render.
  const [flow] = useState(() => createConsentFlow(() => accountToast.info(t("Request declined"))));
  useEffect(() => window.oauthProvider?.onConsentRequest?.(flow.arrive), [flow]);
  useEffect(() => subscribeAccountSessionReset(flow.abandon), [flow]);
  return { state: useSyncExternalStore(flow.subscribe, flow.read), flow };
}
