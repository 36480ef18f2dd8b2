import { BIO_MAX_LENGTH, type UpdateUserProfileRequest, type UserProfile } from "./profile";
import { DISPLAY_NAME_CHAR_PATTERN, DISPLAY_NAME_MAX_LENGTH } from "./sign-in";

const PROFILE_FIELDS = ["displayName", "username", "bio"] as const;
type ProfileField = (typeof PROFILE_FIELDS)[number];

/** The form's values as the user typed them. */
export type ProfileDraft = Record<ProfileField, string>;
type ProfileFieldErrors = Partial<Record<ProfileField, string>>;

/** An error from a failed save. It is shown until the user changes the value that caused it. */
export interface StickyProfileFieldError {
  message: string;
  valueAtError: string;
}

type ProfilePatch = Pick<UpdateUserProfileRequest, ProfileField>;

export const profileDraftFromUser = (user: Pick<UserProfile, ProfileField>): ProfileDraft => ({
  displayName: user.displayName ?? "",
  username: user.username,
  bio: user.bio ?? "",
});

/** Returns only the changed fields. An empty name or bio is sent as null. A username can't be removed. */
export function buildProfileUpdatePatch(draft: ProfileDraft, saved: ProfileDraft): ProfilePatch {
  const patch: ProfilePatch = {};
  for (const field of PROFILE_FIELDS) {
    const value = draft[field].trim();
    if (value === saved[field].trim()) {
      continue;
    }
    if (field === "username") {
      patch.username = value;
    } else {
      patch[field] = value || null;
    }
  }
  return patch;
}

/** Ignores spaces at the start and end, because they aren't saved. */
export const profileFormHasChanges = (draft: ProfileDraft, saved: ProfileDraft): boolean =>
  Object.keys(buildProfileUpdatePatch(draft, saved)).length > 0;

export function validateDisplayNameValue(name: string): string | null {
  if (name.trim() === "") {
    return "Display name can't be empty";
  }
  if (name.length > DISPLAY_NAME_MAX_LENGTH) {
    return `Display name must be ${DISPLAY_NAME_MAX_LENGTH} characters or fewer`;
  }
  return DISPLAY_NAME_CHAR_PATTERN.test(name) ? null : "Display name contains invalid characters";
}

export function validateUsernameValue(trimmed: string): string | null {
  if (trimmed === "") {
    return "Username is required";
  }
  if (trimmed.length < 3) {
    return "Username must be at least 3 characters";
  }
  if (trimmed.length > 32) {
    return "Username must be 32 characters or fewer";
  }
  return /^\w+$/.test(trimmed) ? null : "Username may only contain letters, numbers, and underscores";
}

export const validateBioValue = (bio: string): string | null =>
  bio.length > BIO_MAX_LENGTH ? `Bio must be ${BIO_MAX_LENGTH} characters or fewer` : null;

const CHECKS: Readonly<Record<ProfileField, (value: string) => string | null>> = {
  displayName: validateDisplayNameValue,
  username: validateUsernameValue,
  bio: validateBioValue,
};

export function validateProfileUpdatePatch(patch: ProfilePatch): ProfileFieldErrors {
  const errors: ProfileFieldErrors = {};
  for (const field of PROFILE_FIELDS) {
    const value = patch[field];
    const message = typeof value === "string" ? CHECKS[field](value) : null;
    if (message) {
      errors[field] = message;
    }
  }
  return errors;
}

/** Checks a field while the user types. An empty display name is valid, because it removes the name. */
export function validateProfileFieldLive(field: ProfileField, draft: ProfileDraft): string | null {
  const value = field === "bio" ? draft.bio : draft[field].trim();
  return field === "displayName" && value === "" ? null : CHECKS[field](value);
}

/** Keeps only the errors that belong to fields of this form. */
function mapFieldErrors<Value>(
  errors: Readonly<Record<string, string>>,
  toValue: (message: string, field: ProfileField) => Value,
): Partial<Record<ProfileField, Value>> {
  const mapped: Partial<Record<ProfileField, Value>> = {};
  for (const field of PROFILE_FIELDS) {
    const message = errors[field];
    if (message !== undefined) {
      mapped[field] = toValue(message, field);
    }
  }
  return mapped;
}

export const stickyErrorsFromSubmitFailure = (errors: Readonly<Record<string, string>>, draft: ProfileDraft) =>
  mapFieldErrors(
    errors,
    (message, field): StickyProfileFieldError => ({
      message,
      valueAtError: draft[field].trim(),
    }),
  );

/** After an error, these fields are checked at every keystroke. */
export const liveValidationFieldsFromErrors = (errors: Readonly<Record<string, string>>) =>
  mapFieldErrors(errors, () => true);

export function resolveLiveProfileFieldError(
  field: ProfileField,
  draft: ProfileDraft,
  stickyError: StickyProfileFieldError | undefined,
): string | null {
  return stickyError && draft[field].trim() === stickyError.valueAtError
    ? stickyError.message
    : validateProfileFieldLive(field, draft);
}

export const isProfileFieldLiveValidationResolved = (
  ...change: Parameters<typeof resolveLiveProfileFieldError>
): boolean => resolveLiveProfileFieldError(...change) === null;

/** Copies an object without the entry of one field. */
export const omitProfileFieldError = <Value>(
  fields: Readonly<Record<string, Value>>,
  field: ProfileField,
): Record<string, Value> => Object.fromEntries(Object.entries(fields).filter(([name]) => name !== field));
export const omitStickyValidationField = omitProfileFieldError;
export const omitLiveValidationField = omitProfileFieldError;
