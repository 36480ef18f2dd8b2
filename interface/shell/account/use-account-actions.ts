import { MAX_STORED_ACCOUNTS, type StoredAccountSummary, type UserProfile } from "@shared/account/profile";
import { useState } from "react";
import {
  buildAccountSwitchToastMessage,
  nameAccount,
  resolveAccountEmailHandle,
  resolveAccountSwitchErrorMessage,
  resolveRemoveSavedAccountErrorMessage,
  shouldNotifyAccountSwitch,
} from "../../auth/accounts/labels";
import { useAuth } from "../../auth/auth-context";
import { resolveErrorMessage } from "../../base/error-messages";
import { useOpenPage } from "../../base/open-page";
import { useExitGuard } from "../../kit/dialog/unsaved-changes";
import { useConfirmedAction } from "../../kit/dialog/use-confirmed-action";
import { useToast } from "../../kit/toasts/toast-provider";

export type AccountActions = ReturnType<typeof useAccountActions>;

/** `name` tells the account from all others on this device. */
export type OtherAccount = StoredAccountSummary & { name: string };

/** The actions of the user menu for the accounts on this device. They also open the right page afterwards. */
export function useAccountActions() {
  const auth = useAuth();
  const openPage = useOpenPage();
  const { accountToast: toast } = useToast();
  const confirmExit = useExitGuard();
  const [isSwitching, setSwitching] = useState(false);
  const [signOutQuestion, askSignOut] = useState<"one" | "all" | null>(null);

  async function switchTo(account: OtherAccount) {
    setSwitching(true);
    try {
      await auth.switchAccount(account.userId);
      toast.success(buildAccountSwitchToastMessage(account.name));
      openPage("/home");
    } catch (failure) {
      toast.error(resolveAccountSwitchErrorMessage(failure, account.name));
    }
    setSwitching(false);
  }

  const removal = useConfirmedAction<OtherAccount>({
    async run(account) {
      await auth.removeSavedAccount(account.userId);
      toast.success(`${account.name} removed from this device`);
      if (auth.accounts.length === 1) {
        openPage("/login");
      }
    },
    failureMessage: (failure, account) => resolveRemoveSavedAccountErrorMessage(failure, account.name),
    onFailure: toast.error,
  });

  /** Only the answer tells whether another account is signed in now. */
  async function leave(request: () => Promise<UserProfile | null>) {
    try {
      const next = await request();
      if (next && shouldNotifyAccountSwitch(auth.user?.id, next)) {
        toast.success(buildAccountSwitchToastMessage(nameAccount(next, auth.accounts)));
      }
      openPage(next ? "/home" : "/login");
    } catch (failure) {
      toast.error(resolveErrorMessage(failure, "Couldn't sign out. Try again."));
    }
  }

  function signOut(request: () => Promise<UserProfile | null>) {
    askSignOut(null);
    confirmExit(() => void leave(request));
  }

  const hasRoom = auth.accounts.length < MAX_STORED_ACCOUNTS;
  return {
    canAddAccount: !auth.isImpersonating && hasRoom,
    isAtLimit: !auth.isImpersonating && !hasRoom,
    otherAccounts: auth.accounts
      .filter(({ userId }) => userId !== auth.activeUserId)
      .map((account): OtherAccount => {
        const username = resolveAccountEmailHandle(account.email);
        return { ...account, name: nameAccount({ ...account, id: account.userId, username }, auth.accounts) };
      }),
    isSwitching,
    canSwitch: !auth.isImpersonating && !isSwitching,
    addAccount: () => confirmExit(() => openPage("/login?addAccount=1")),
    switchTo: (account: OtherAccount) => confirmExit(() => void switchTo(account)),
    removal,
    signOutQuestion,
    askSignOut,
    signOut: () => signOut(auth.logout),
    signOutAll: () => signOut(() => auth.logoutAll().then(() => null)),
  };
}
