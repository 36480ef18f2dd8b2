import { OAUTH_PROVIDER_LABELS } from "@shared/account/oauth-providers";
import type { UserProfile } from "@shared/account/profile";
import {
  buildProfileUpdatePatch,
  type ProfileDraft,
  profileDraftFromUser,
  profileFormHasChanges,
  validateProfileUpdatePatch,
} from "@shared/account/profile-form";
import { DISPLAY_NAME_MAX_LENGTH } from "@shared/account/sign-in";
import { english } from "@shared/i18n/msg";
import { type ComponentProps, type FormEvent, useEffect, useId, useRef, useState } from "react";
import { useAuth } from "../../auth/auth-context";
import { useEmailVerificationSessionSync } from "../../auth/email-links/use-email-verification-session-sync";
import { useAuthMethods } from "../../auth/use-auth-methods";
import { useTranslation } from "../../base/i18n";
import { Chip } from "../../kit/chip";
import { FieldError } from "../../kit/fields/field-error";
import { FormAlert } from "../../kit/fields/form-alert";
import { useForm } from "../../kit/fields/use-form";
import {
  SettingsPanelMeasure,
  SettingsPanelTitle,
  SettingsRow,
  SettingsSetGroup,
  SettingsSetHeading,
} from "../../kit/settings-rows";
import { SettingsUnsavedChangesBar } from "../../kit/settings-unsaved-changes-bar";
import { useToast } from "../../kit/toasts/toast-provider";
import { ProfileEmailRow } from "./email-row";
import { ProfilePhotoRow } from "./photo-row";

const FORM_ID = "settings-profile-form";
const USERNAME_MAX_LENGTH = 32;

export function ProfileSection() {
  const { user } = useAuth();
  return user && <Profile key={user.id} user={user} />;
}

type Names = Omit<ProfileDraft, "bio">;

function useProfileForm(user: UserProfile) {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { updateProfile } = useAuth();
  const saved = profileDraftFromUser(user);
  // Always use the saved bio, so that saving the names doesn't overwrite a newer one.
  const draftOf = (names: Names) => ({ ...saved, ...names });
  const patchOf = (names: Names, changed: Partial<Names>) => ({
    ...buildProfileUpdatePatch(draftOf(names), saved),
    ...("displayName" in changed && { displayName: names.displayName.trim() || null }),
    ...("username" in changed && { username: names.username.trim() }),
  });
  const form = useForm<Names>({
    initial: { displayName: saved.displayName, username: saved.username },
    check: (names, changed) => validateProfileUpdatePatch(patchOf(names, changed)),
    async submit(names, { changed }) {
      await updateProfile(patchOf(names, changed));
      toast.success(t("Profile updated"));
    },
    failureMessage: "Failed to save profile.",
  });
  return { ...form, hasChanges: form.isDirty || profileFormHasChanges(draftOf(form.values), saved) };
}

function Profile({ user }: { user: UserProfile }) {
  const { t } = useTranslation();
  const form = useProfileForm(user);
  /** The result of changing the photo. Its error is shown instead of the form's until the user edits the form again. */
  const [photo, setPhoto] = useState<{ error: string | null } | null>(null);
  const username = form.values.username || user.username;

  function save(event: FormEvent) {
    event.preventDefault();
    if (form.hasChanges) {
      setPhoto(null);
      void form.submit();
    }
  }

  return (
    <SettingsPanelMeasure>
      <SettingsPanelTitle>{t("Profile")}</SettingsPanelTitle>
      <form id={FORM_ID} onSubmit={save}>
        <SettingsSetHeading>{t("You")}</SettingsSetHeading>
        <SettingsSetGroup>
          <ProfilePhotoRow user={user} username={username} onError={(error) => setPhoto({ error })} />
          <NameRow
            {...form.text("displayName")}
            title={t("Display name")}
            error={form.errors.displayName}
            placeholder={t("Add a display name")}
            maxLength={DISPLAY_NAME_MAX_LENGTH}
            autoComplete="name"
            isSaving={form.isSaving}
          />
          <NameRow
            {...form.text("username")}
            title={t("Username")}
            hint={english(`People can mention you as @${username}.`)}
            error={form.errors.username}
            maxLength={USERNAME_MAX_LENGTH}
            spellCheck={false}
            required
            isSaving={form.isSaving}
          />
        </SettingsSetGroup>
        <AccountRows user={user} />
      </form>
      <FormAlert variant="error" message={photo ? photo.error : form.error} />
      <SettingsUnsavedChangesBar
        visible={form.hasChanges}
        message={t("You have unsaved changes")}
        discardLabel={t("Discard")}
        saveLabel={t("Save profile")}
        loadingLabel={t("Saving profile…")}
        formId={FORM_ID}
        isSaving={form.isSaving}
        onDiscard={() => {
          setPhoto(null);
          form.reset();
        }}
      />
    </SettingsPanelMeasure>
  );
}

interface NameRowProps extends ComponentProps<"input"> {
  title: string;
  hint?: string;
  error?: string;
  isSaving: boolean;
}

function NameRow({ title, hint, error, isSaving, ...input }: NameRowProps) {
  const descriptionId = useId();
  const field = useRef<HTMLInputElement>(null);
  // The save button may disappear while it has the focus. Move the focus to the field with the error.
  useEffect(() => {
    if (error && document.activeElement === document.body) {
      field.current?.focus();
    }
  }, [error]);
  const description = error ? (
    <FieldError inline id={descriptionId}>
      {error}
    </FieldError>
  ) : (
    hint && <span id={descriptionId}>{hint}</span>
  );
  return (
    <SettingsRow title={title} description={description}>
      <input
        {...input}
        ref={field}
        className="ui-input"
        // Not `disabled`, because the field would lose the focus, and further typing would run shortcuts.
        readOnly={isSaving}
        aria-label={title}
        aria-describedby={description ? descriptionId : undefined}
        aria-invalid={error !== undefined}
      />
    </SettingsRow>
  );
}

function AccountRows({ user }: { user: UserProfile }) {
  const { t } = useTranslation();
  const { reloadUserProfile } = useAuth();
  const { hasPassword, linkedProviders, loaded, isUnavailable } = useAuthMethods();
  const isKnown = loaded && !isUnavailable;
  useEmailVerificationSessionSync(user, hasPassword, loaded, reloadUserProfile);
  const methodLabels = [
    ...(hasPassword ? ["Email and password"] : []),
    ...linkedProviders.map((provider) => OAUTH_PROVIDER_LABELS[provider]),
  ];
  return (
    <>
      <SettingsSetHeading>{t("Account")}</SettingsSetHeading>
      <SettingsSetGroup>
        <ProfileEmailRow
          user={user}
          hasPassword={isKnown && hasPassword}
          // If this fails, the profile is reloaded later anyway.
          onVerified={() => void reloadUserProfile().catch(() => {})}
        />
        {isKnown && (
          <SettingsRow title={t("Signed in with")}>
            {methodLabels.map((label) => (
              <Chip key={label}>{label}</Chip>
            ))}
          </SettingsRow>
        )}
      </SettingsSetGroup>
    </>
  );
}
