import type { GithubLink } from "@shared/productivity/task-links";
import { toOpenableLinkUrl } from "../../../app/links";
import { useTranslation } from "../../../base/i18n";
import { formatGithubRef } from "../../../integrations/github/display";
import { GithubIcon } from "../../../integrations/github/mark";
import { GithubStatusChip } from "../../../integrations/github/status-chip";
import { classNames } from "../../../kit/class-names";
import { IconButton } from "../../../kit/icon-button";
import { OutsideLink } from "../../../kit/outside-link";
import { LinkList, LinkTile } from "../link-list";
import "../../../kit/rows/rows.css";
import "./list.css";

interface GithubLinkListProps {
  links: readonly GithubLink[];
  canEdit: boolean;
  onRemove: (link: GithubLink) => void;
}

export function GithubLinkList({ links, canEdit, onRemove }: GithubLinkListProps) {
  const { t } = useTranslation();
  return (
    <LinkList label={t("Linked GitHub items")}>
      {links.map((link) => {
        const { title } = link;
        const ref = formatGithubRef(link);
        return (
          <li key={link.id} className={classNames("rd-row", "github-link", link.stale && "is-stale")}>
            <LinkTile>
              <GithubIcon size={18} />
            </LinkTile>
            <div className="github-link__text">
              <OutsideLink
                href={toOpenableLinkUrl(link.url) ?? ""}
                label={t("Open {{ref}} on GitHub: {{title}}", { ref, title })}
              >
                {title}
              </OutsideLink>
              <div className="github-link__facts">
                <span className="clip">{ref}</span>
                <span className="github-link__status">
                  {link.stale ? t("No longer accessible") : <GithubStatusChip {...link} />}
                </span>
              </div>
            </div>
            {canEdit && (
              <IconButton
                icon="x"
                label={t("Remove {{ref}}", { ref })}
                title={t("Remove link")}
                onClick={() => onRemove(link)}
              />
            )}
          </li>
        );
      })}
    </LinkList>
  );
}
