import { msg } from "@shared/i18n/msg";
import type { TeamMember } from "@shared/teams/members";
import type { TeamNote } from "@shared/teams/notes";
import { useAuth } from "../../auth/auth-context";
import { t, useTranslation } from "../../base/i18n";
import { isSharingStateUnchanged } from "../../core/teams/sharing/share-access";
import { ShareAccessList } from "../../core/teams/sharing/share-access-list";
import { readTeamSharingState } from "../../core/teams/sharing/state";
import { Chip } from "../../kit/chip";
import { AnchoredDialogPopover } from "../../kit/floating/anchored-dialog-popover";
import { RdIcon, type RdIconName } from "../../kit/rd-icon";
import type { NoteSharing } from "./store";

const TEAM_NOTE_SHARING_OPTIONS: Readonly<Record<TeamNote["visibility"], { label: string; icon: RdIconName }>> = {
  private: { label: msg("Private"), icon: "lock" },
  restricted: { label: msg("Specific people"), icon: "user" },
  public: { label: msg("Whole team"), icon: "users" },
};

/** The number includes the owner. */
const resolveTeamNoteSharingChip = ({ visibility, sharedWithUserIds }: NoteSharing): string =>
  visibility === "restricted" && sharedWithUserIds.length > 0
    ? t("{{count}} people", { count: sharedWithUserIds.length + 1 })
    : t(TEAM_NOTE_SHARING_OPTIONS[visibility].label);

interface TeamNoteSharingChipProps {
  note: TeamNote;
  members: readonly TeamMember[];
  disabled: boolean;
  onChange: (sharing: NoteSharing) => void;
}

/** Shows changes while they are being saved, and undoes them if the service refuses them. */
export function TeamNoteSharingChip({ note, members, disabled, onChange }: TeamNoteSharingChipProps) {
  const { t } = useTranslation();
  const userId = useAuth().user?.id;
  const sharing = readTeamSharingState(note);
  const label = resolveTeamNoteSharingChip(note);
  return (
    <AnchoredDialogPopover
      heading={t("Who can see this note")}
      renderTrigger={({ ref, toggle, triggerProps }) => (
        <Chip
          as="button"
          ref={ref}
          {...triggerProps}
          icon={<RdIcon name={TEAM_NOTE_SHARING_OPTIONS[note.visibility].icon} size="sm" />}
          aria-label={t("Sharing: {{label}}", { label })}
          onClick={toggle}
        >
          {label}
          <RdIcon name="down" size="sm" />
        </Chip>
      )}
    >
      <ShareAccessList
        value={sharing}
        members={members}
        currentUserId={userId}
        ownerUserId={note.userId}
        subject={t("note")}
        disabled={disabled}
        onChange={(next) => {
          if (!isSharingStateUnchanged(next, sharing)) {
            onChange({ visibility: next.visibility, sharedWithUserIds: next.sharedWithUserIds });
          }
        }}
      />
    </AnchoredDialogPopover>
  );
}
