import type { UserProfile } from "@shared/account/profile";
import { msg } from "@shared/i18n/msg";
import { resolveUserPrimaryLabel } from "@shared/teams/people";
import { useRef, useState } from "react";
import { useAuth } from "../../auth/auth-context";
import { resolveErrorMessage } from "../../base/error-messages";
import { useTranslation } from "../../base/i18n";
import { Avatar } from "../../kit/avatar";
import { Button } from "../../kit/button";
import { ConfirmDialog } from "../../kit/dialog/confirm-dialog";
import { useConfirmedAction } from "../../kit/dialog/use-confirmed-action";
import { FileInput } from "../../kit/fields/file-input";
import { SettingsRow } from "../../kit/settings-rows";
import { useToast } from "../../kit/toasts/toast-provider";
import { useWrite } from "../../kit/use-write";
import { prepareAvatarDataUrl } from "./avatar-image";
import "./photo-row.css";

const REMOVE_FAILED = msg("Could not remove profile photo.");

interface PendingAvatar {
  dataUrl: string;
  fileName: string;
}

interface ProfilePhotoRowProps {
  user: UserProfile;
  /** The name as it is being typed, for the initials. */
  username: string;
  /** Shows an error in the panel. Errors of saving are shown in the dialog. */
  onError: (message: string | null) => void;
}

export function ProfilePhotoRow({ user, username, onError }: ProfilePhotoRowProps) {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { updateProfile } = useAuth();
  const { run } = useWrite();
  const input = useRef<HTMLInputElement>(null);
  const [isRemoving, setRemoving] = useState(false);
  const saving = useConfirmedAction({
    async run({ dataUrl }: PendingAvatar) {
      await updateProfile({ avatarUrl: dataUrl });
      toast.success(t("Profile photo updated"));
    },
    failureMessage: "Could not save profile photo.",
  });
  const isBusy = isRemoving || saving.dialog.isLoading;
  const avatarUrl = user.avatarUrl?.trim();

  function choose([file]: File[]) {
    if (file) {
      onError(null);
      prepareAvatarDataUrl(file).then(
        (dataUrl) => saving.ask({ dataUrl, fileName: file.name }),
        (failure) => onError(resolveErrorMessage(failure, "Could not use that image.")),
      );
    }
  }

  async function remove() {
    onError(null);
    setRemoving(true);
    await run(() => updateProfile({ avatarUrl: null }), {
      done: msg("Profile photo removed"),
      failed: REMOVE_FAILED,
      showFailure(failure) {
        onError(resolveErrorMessage(failure, REMOVE_FAILED));
        return true;
      },
    });
    setRemoving(false);
  }

  const name = resolveUserPrimaryLabel(user.displayName, user.username);
  return (
    <SettingsRow
      leading={<Avatar size="lg" id={user.id} name={name} username={username} avatarUrl={avatarUrl} />}
      title={t("Photo")}
      description={t("Shown on your messages and assignments.")}
    >
      {avatarUrl && (
        <Button variant="ghost" disabled={isBusy} onClick={() => void remove()}>
          {t("Remove")}
        </Button>
      )}
      <Button loading={isBusy} onClick={() => input.current?.click()}>
        {t("Upload")}
      </Button>
      <FileInput ref={input} accept="image/jpeg,image/png,image/webp,image/gif" onFiles={choose} />
      <ConfirmDialog
        {...saving.dialog}
        title={t("Use this photo?")}
        confirmLabel={t("Use photo")}
        message={
          <figure className="photo-preview">
            <img src={saving.subject?.dataUrl} alt={t("New profile photo preview")} />
            <figcaption>{saving.subject?.fileName}</figcaption>
          </figure>
        }
      />
    </SettingsRow>
  );
}
