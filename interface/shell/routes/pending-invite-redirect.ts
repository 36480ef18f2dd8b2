import { inviteHref } from "@shared/links/routes";
import { useEffect } from "react";
import { useOpenPage } from "../../base/open-page";
import { readPendingInviteCode } from "../../teams/joining/pending-code";

/** Opens an invitation that the user followed before signing in. Its page then deletes the stored code. */
export function PendingInviteRedirect() {
  const openPage = useOpenPage();
  useEffect(() => {
    const code = readPendingInviteCode();
    if (code) {
      openPage(inviteHref(code), { replace: true });
    }
  }, [openPage]);
  return null;
}
