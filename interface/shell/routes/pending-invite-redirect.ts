import { inviteHref } from "@shared/links/routes";
import { useEffect } from "react";
import { useNavigate } from "react-router";
import { useLatest } from "../../base/use-latest";

const PENDING_INVITE_CODE_KEY = "pendingInviteCode";

/** Goes on with an invitation that was opened before signing in. The invitation's page removes the code. */
export function PendingInviteRedirect() {
  const navigate = useLatest(useNavigate());
  useEffect(() => {
    const code = sessionStorage.getItem(PENDING_INVITE_CODE_KEY);
    if (code) {
      void navigate.current(inviteHref(code), { replace: true });
    }
  }, [navigate]);
  return null;
}

export const clearPendingInviteCode = (): void => sessionStorage.removeItem(PENDING_INVITE_CODE_KEY);
