import {
  type DriveLink,
  driveLinkPlace,
  externalAttachmentOpenLabel,
  foreignDriveHost,
} from "@shared/productivity/task-links";
import { openLinkExternally } from "../../../app/links";
import { useTranslation } from "../../../base/i18n";
import { getCloudProvider } from "../../../integrations/cloud/providers";
import { Tooltip } from "../../../kit/floating/tooltip";
import { IconButton } from "../../../kit/icon-button";
import { RdIcon } from "../../../kit/rd-icon";
import "../../../core/attachments/file-row.css";

interface ExternalAttachmentListProps {
  links: readonly DriveLink[];
  canEdit: boolean;
  onDelete: (link: DriveLink) => void;
}

export const ExternalAttachmentList = ({ links, ...row }: ExternalAttachmentListProps) =>
  links.length > 0 && (
    <ul>
      {links.map((link) => (
        <ExternalAttachmentRow key={link.id} link={link} {...row} />
      ))}
    </ul>
  );

function ExternalAttachmentRow({
  link,
  canEdit,
  onDelete,
}: { link: DriveLink } & Omit<ExternalAttachmentListProps, "links">) {
  const { t } = useTranslation();
  const { Icon } = getCloudProvider(link.kind);
  const foreignHost = foreignDriveHost(link);
  const open = foreignHost ? t("Open {{name}}", { name: foreignHost }) : t(externalAttachmentOpenLabel(link.kind));
  return (
    <li className="file-row file-row--link" data-shortcut-capture>
      <span className="file-row__mark">{foreignHost ? <RdIcon name="link" size="sm" /> : <Icon size={16} />}</span>
      <span className="file-row__name">
        <span className="clip" title={link.name}>
          {link.name}
        </span>
        <span className="file-row__meta">{driveLinkPlace(link)}</span>
      </span>
      <span className="file-row__actions">
        <Tooltip content={open}>
          <IconButton icon="external" label={open} onClick={() => openLinkExternally(link.webViewLink)} />
        </Tooltip>
        {canEdit && (
          <Tooltip content={t("Remove")}>
            <IconButton icon="x" label={t("Remove")} onClick={() => onDelete(link)} />
          </Tooltip>
        )}
      </span>
    </li>
  );
}
