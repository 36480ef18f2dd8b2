import { memo } from "react";
import { lazyModule, useLazyModule } from "../../base/lazy-module";
import { useCallSession } from "../../core/calls/session";

/** It needs the call kit, which is loaded with the first call. */
const MINI_WINDOW = lazyModule(() => import("./mini-window"));

/** The small window of the running call, if there is one. */
export const RunningCallWindow = memo(() => {
  const { session } = useCallSession();
  const code = useLazyModule(MINI_WINDOW, session !== null);
  return session && code && <code.CallMiniWindow key={session.call.id} startedAt={session.call.startedAt} />;
});
