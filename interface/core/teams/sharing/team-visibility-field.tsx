import { useId } from "react";
import { useTranslation } from "../../../base/i18n";
import { classNames } from "../../../kit/class-names";
import { dispatchShareAccessChange, type ShareAccessHandlers } from "./share-access";
import { ShareAccessList, type ShareAccessListProps } from "./share-access-list";
import type { TeamSharing } from "./state";

interface TeamVisibilityFieldProps
  extends ShareAccessHandlers,
    Pick<TeamSharing, "visibility" | "sharedWithUserIds">,
    Partial<Pick<TeamSharing, "memberAccess" | "editorUserIds">>,
    Partial<Pick<ShareAccessListProps, "members" | "currentUserId" | "ownerUserId" | "disabled" | "subject">> {
  compact?: boolean;
  memberPickerError?: string | null;
  /** Only has an effect if both handlers are set. */
  showEditAccess?: boolean;
}

/** The sharing settings of an item, for forms that store them in four fields. */
export function TeamVisibilityField(field: TeamVisibilityFieldProps) {
  const { t } = useTranslation();
  const labelId = useId();
  const { visibility, sharedWithUserIds, memberAccess = "view", editorUserIds = [] } = field;
  const supportsEditors = Boolean(field.showEditAccess && field.onMemberAccessChange && field.onEditorUserIdsChange);
  const value: TeamSharing = {
    visibility,
    sharedWithUserIds,
    memberAccess: supportsEditors ? memberAccess : "view",
    editorUserIds: supportsEditors ? editorUserIds : [],
  };
  return (
    <section className={classNames("share-field", field.compact && "share-field--compact")} aria-labelledby={labelId}>
      <span className="share-field__label" id={labelId}>
        {t("Sharing")}
      </span>
      <ShareAccessList
        value={value}
        onChange={(next) => dispatchShareAccessChange(value, next, field)}
        members={field.members ?? []}
        currentUserId={field.currentUserId}
        ownerUserId={field.ownerUserId}
        supportsEditors={supportsEditors}
        subject={field.subject}
        disabled={field.disabled}
        error={field.memberPickerError}
      />
    </section>
  );
}
