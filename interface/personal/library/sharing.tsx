import { useAuth } from "../../auth/auth-context";
import type { ProductivityScope } from "../../core/teams/productivity-scope";
import {
  buildTeamSharingPayload,
  readTeamSharingState,
  replaySharingEdit,
  type TeamSharing,
  validateTeamSharingState,
} from "../../core/teams/sharing/state";
import { TeamVisibilityField } from "../../core/teams/sharing/team-visibility-field";
import type { FormEdit } from "../../kit/fields/use-form";

/** These forms only define who can see an item, not who can edit it. */
export type SharingValues = Pick<TeamSharing, "visibility" | "sharedWithUserIds">;

export interface SharedItem extends Partial<SharingValues> {
  userId: string;
  teamId: string | null;
}

/** A new item is private. */
export function sharingValuesOf(item: SharedItem | null): SharingValues {
  const { visibility, sharedWithUserIds } = readTeamSharingState(item ?? {});
  return { visibility, sharedWithUserIds };
}

export const checkSharing = (sharing: SharingValues) => ({ sharedWithUserIds: validateTeamSharingState(sharing) });

/** Empty if the scope isn't a team. */
export const sharingPayload = (
  scope: ProductivityScope,
  { visibility, sharedWithUserIds }: SharingValues,
): Partial<TeamSharing> => (scope.kind === "team" ? buildTeamSharingPayload({ visibility, sharedWithUserIds }) : {});

/** What a form has changed about who can see an item, for the item as it is stored now. */
export const editedSharing = (
  scope: ProductivityScope,
  stored: SharedItem,
  { changed, steps }: FormEdit<SharingValues>,
): Partial<TeamSharing> =>
  scope.kind === "team" && ("visibility" in changed || "sharedWithUserIds" in changed)
    ? steps.reduce(
        (sharing, { seen, edited }) =>
          replaySharingEdit(buildTeamSharingPayload(seen), buildTeamSharingPayload(edited), sharing),
        readTeamSharingState(stored),
      )
    : {};

interface LibrarySharingFieldProps {
  scope: ProductivityScope;
  /** Null for a new item. */
  item: SharedItem | null;
  subject: string;
  form: {
    values: SharingValues;
    errors: Partial<Record<keyof SharingValues, string>>;
    set: (change: Partial<SharingValues>) => void;
  };
}

/** Only shown in a team. */
export function LibrarySharingField({ scope, item, subject, form }: LibrarySharingFieldProps) {
  const { user } = useAuth();
  return (
    scope.kind === "team" && (
      <TeamVisibilityField
        visibility={form.values.visibility}
        sharedWithUserIds={form.values.sharedWithUserIds}
        onVisibilityChange={(visibility) => form.set({ visibility })}
        onSharedWithChange={(sharedWithUserIds) => form.set({ sharedWithUserIds })}
        members={scope.members}
        currentUserId={user?.id}
        ownerUserId={item?.userId ?? user?.id}
        subject={subject}
        memberPickerError={form.errors.sharedWithUserIds ?? form.errors.visibility}
      />
    )
  );
}
