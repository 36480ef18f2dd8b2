import { lazy, Suspense, useEffect, useState, useSyncExternalStore } from "react";
import { t } from "../../../app/i18n";
import { subscribeAccountSessionReset } from "../../../data/session-buses";
import { RetainWhileClosing, useToast } from "../../../kit";
import { createConsentFlow } from "./flow";

const OAuthConsentDialog = lazy(() => import("./dialog"));

export function OAuthConsentHost() {
  const { state, flow } = useOAuthConsent();
  return (
    <Suspense>
      <RetainWhileClosing live={state.phase !== "idle"}>
        <OAuthConsentDialog open state={state} flow={flow} />
      </RetainWhileClosing>
    </Suspense>
  );
}

function useOAuthConsent() {
  const { toast } = useToast();
  const [flow] = useState(() => createConsentFlow(() => toast.info(t("Request declined"))));
  useEffect(() => window.oauthProvider?.onConsentRequest?.(flow.arrive), [flow]);
  useEffect(() => subscribeAccountSessionReset(flow.abandon), [flow]);
  return { state: useSyncExternalStore(flow.subscribe, flow.read), flow };
}
