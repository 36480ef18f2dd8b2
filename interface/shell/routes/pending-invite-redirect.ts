import { inviteHref } from "@shared/links/routes";
import { useEffect } from "react";
import { useNavigate } from "react-router";
import { useLatest } from "../../base/use-latest";
import { readPendingInviteCode } from "../../teams/joining/pending-code";

/** Goes on with an invitation that was opened before signing in. The invitation's page removes the code. */
export function PendingInviteRedirect() {
  const navigate = useLatest(useNavigate());
  useEffect(() => {
    const code = readPendingInviteCode();
    if (code) {
      void navigate.current(inviteHref(code), { replace: true });
    }
  }, [navigate]);
  return null;
}
