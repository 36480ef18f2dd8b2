import { inviteHref } from "@shared/links/routes";
import { useEffect } from "react";
import { useNavigate } from "react-router";
import { useLatest } from "../../base/use-latest";
import { readPendingInviteCode } from "../../teams/joining/pending-code";

/** Opens an invitation that the user followed before signing in. Its page then deletes the stored code. */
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
