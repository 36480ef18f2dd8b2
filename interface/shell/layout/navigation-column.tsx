import { useState } from "react";
import { resolveErrorMessage } from "../../app/error-messages";
import { useTranslation } from "../../app/i18n";
import { useAuth } from "../../auth/auth-context";
import { Button, RdIcon, useToast } from "../../kit";

/** What stands on the desk: the settings' navigation on their pages, else the sidebar. */
export function NavigationColumn() {
  return (
    <aside>
      <SignOutButton />
    </aside>
  );
}

function SignOutButton() {
  const { t } = useTranslation();
  const { logout } = useAuth();
  const { toast } = useToast();
  const [busy, setBusy] = useState(false);

  const signOut = async () => {
    setBusy(true);
    try {
      await logout();
    } catch (failure) {
      toast.error(resolveErrorMessage(failure, "Couldn't sign out. Try again."));
    }
    setBusy(false);
  };
  return (
    <Button variant="ghost" disabled={busy} onClick={() => void signOut()}>
      <RdIcon name="logout" size="sm" />
      {t("Sign out")}
    </Button>
  );
}
