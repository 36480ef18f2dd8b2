import { meetingProviderLabel } from "@shared/integrations/meetings";
import type { MeetingLink } from "@shared/productivity/task-links";
import { copyTextToClipboard } from "../../../base/clipboard";
import { useTranslation } from "../../../base/i18n";
import { RowMenu } from "../../../kit/menus/row-menu";
import { RdIcon } from "../../../kit/rd-icon";
import { RdRow } from "../../../kit/rows/rd-row";
import { useToast } from "../../../kit/toasts/toast-provider";
import { LinkList, LinkTile } from "../link-list";
import { JoinMeetingButton } from "./join-buttons";
import { meetingLinkHint } from "./model";
import { MeetingProviderIcon } from "./provider-icon";

interface MeetingLinkListProps {
  links: readonly MeetingLink[];
  canEdit: boolean;
  onRemove: (link: MeetingLink) => void;
}

export function MeetingLinkList({ links, canEdit, onRemove }: MeetingLinkListProps) {
  const { t } = useTranslation();
  return (
    links.length > 0 && (
      <LinkList label={t("Meeting links")}>
        {links.map((link) => (
          <li key={link.id}>
            <RdRow
              tall
              leading={
                <LinkTile>
                  <MeetingProviderIcon provider={link.provider} size={20} />
                </LinkTile>
              }
              title={meetingProviderLabel(link.provider)}
              sub={meetingLinkHint(link.joinUrl)}
              trailing={
                <>
                  <JoinMeetingButton url={link.joinUrl} provider={link.provider} variant="secondary" />
                  {canEdit && <MeetingLinkMenu link={link} onRemove={() => onRemove(link)} />}
                </>
              }
            />
          </li>
        ))}
      </LinkList>
    )
  );
}

function MeetingLinkMenu({ link, onRemove }: { link: MeetingLink; onRemove: () => void }) {
  const { t } = useTranslation();
  const { toast } = useToast();
  const copy = () =>
    void copyTextToClipboard(link.joinUrl).then(
      () => toast.success(t("Meeting link copied")),
      () => toast.error(t("Could not copy the meeting link")),
    );
  return (
    <RowMenu
      label={t("{{label}} link actions", { label: meetingProviderLabel(link.provider) })}
      items={[
        { id: "copy", label: t("Copy link"), icon: <RdIcon name="link" size="sm" />, onSelect: copy },
        {
          id: "remove",
          label: t("Remove link"),
          icon: <RdIcon name="trash" size="sm" />,
          destructive: true,
          onSelect: onRemove,
        },
      ]}
    />
  );
}
