import { english } from "@shared/i18n/msg";
import { useTranslation } from "../../base/i18n";
import { ConfirmDialog } from "../../kit/dialog/confirm-dialog";
import type { AccountActions } from "./use-account-actions";

export function UserMenuConfirmDialogs({ actions }: { actions: AccountActions }) {
  const { t } = useTranslation();
  const { otherAccounts, removal, signOutQuestion, askSignOut, signOut, signOutAll } = actions;
  return (
    <>
      <ConfirmDialog
        open={signOutQuestion === "one"}
        tone="danger"
        title={t("Sign out?")}
        message={
          otherAccounts.length > 0
            ? t("You will switch to your next saved account.")
            : t("You will need to sign in again to use Tarnivex.")
        }
        confirmLabel={t("Sign out")}
        onConfirm={() => void signOut()}
        onCancel={() => askSignOut(null)}
      />
      <ConfirmDialog
        open={signOutQuestion === "all"}
        tone="danger"
        title={t("Sign out of all accounts?")}
        message={t("Every saved account on this device will be removed. You will need to sign in again.")}
        confirmLabel={t("Sign out of all")}
        onConfirm={() => void signOutAll()}
        onCancel={() => askSignOut(null)}
      />
      {removal.subject && (
        <ConfirmDialog
          {...removal.dialog}
          tone="danger"
          title={t("Remove saved account?")}
          message={english(
            `${removal.subject.name} will be removed from this device. Your Tarnivex account is not deleted.`,
          )}
          confirmLabel={t("Remove account")}
          loadingLabel={t("Removing…")}
        />
      )}
    </>
  );
}
