import { figmaKindLabel } from "@shared/integrations/figma";
import type { FigmaLink } from "@shared/productivity/task-links";
import { useState } from "react";
import { bringIntoView } from "../../../base/bring-into-view";
import { useTranslation } from "../../../base/i18n";
import { canEmbedFigmaLink, figmaLinkSubtitle, openFigmaUrl } from "../../../integrations/figma/links";
import { Button } from "../../../kit/button";
import { IconButton } from "../../../kit/icon-button";
import { MenuItem, MenuSeparator } from "../../../kit/menus/menu-item";
import { RdMenuPanel } from "../../../kit/menus/rd-menu-panel";
import { useRdMenu } from "../../../kit/menus/use-rd-menu";
import { RdIcon } from "../../../kit/rd-icon";
import { RdRow } from "../../../kit/rows/rd-row";
import { SkeletonBlock, SkeletonRegion } from "../../../kit/states/skeleton";
import { FigmaThumbnail } from "./thumbnail";
import "./link-card.css";

/** Allows the viewer to run and to sign in. It can't navigate the window. */
const EMBED_SANDBOX = "allow-scripts allow-same-origin allow-popups allow-forms";

interface FigmaLinkCardProps {
  link: FigmaLink;
  canEdit: boolean;
  expanded: boolean;
  onToggle: () => void;
  onRemove: () => void;
}

export function FigmaLinkCard(props: FigmaLinkCardProps) {
  const { t } = useTranslation();
  const { link, expanded } = props;
  return (
    <li>
      <RdRow
        tall
        className="figma-link"
        leading={<FigmaThumbnail of={link} />}
        title={<b>{link.name}</b>}
        sub={figmaLinkSubtitle(link)}
        trailing={
          <div className="figma-link__actions">
            <IconButton
              icon="external"
              label={`${t("Open in Figma")}: ${link.name}`}
              title={t("Open in Figma")}
              onClick={() => openFigmaUrl(link.url)}
            />
            <FigmaLinkMenu {...props} />
          </div>
        }
      />
      {expanded && <FigmaEmbed link={link} />}
    </li>
  );
}

function FigmaLinkMenu({ link, canEdit, expanded, onToggle, onRemove }: FigmaLinkCardProps) {
  const { t } = useTranslation();
  const menu = useRdMenu();
  return (
    <div ref={menu.rootRef}>
      <IconButton
        icon="more"
        label={`${t("More actions")}: ${link.name}`}
        title={t("More actions")}
        {...menu.triggerProps}
      />
      <RdMenuPanel menu={menu} label={link.name} align="end">
        <MenuItem icon={<RdIcon name={expanded ? "collapse" : "expand"} size="sm" />} onClick={menu.closeAnd(onToggle)}>
          {expanded ? t("Hide preview") : t("Show preview")}
        </MenuItem>
        {canEdit && (
          <>
            <MenuSeparator />
            <MenuItem
              destructive
              icon={<RdIcon name="trash" size="sm" />}
              aria-label={`${t("Remove link")}: ${figmaKindLabel(link.kind)} ${link.name}`}
              onClick={menu.closeAnd(onRemove)}
            >
              {t("Remove link")}
            </MenuItem>
          </>
        )}
      </RdMenuPanel>
    </div>
  );
}

function FigmaEmbed({ link }: { link: FigmaLink }) {
  const { t } = useTranslation();
  const [loaded, setLoaded] = useState(false);
  if (!canEmbedFigmaLink(link)) {
    return (
      <fieldset className="figma-embed figma-embed--fallback" aria-label={link.name}>
        {t("This preview cannot be shown here.")}
        <Button size="sm" onClick={() => openFigmaUrl(link.url)}>
          <RdIcon name="external" size="sm" />
          {t("Open in Figma")}
        </Button>
      </fieldset>
    );
  }
  return (
    <div className="figma-embed" ref={bringIntoView}>
      <iframe
        src={link.embedUrl}
        title={`${t("Figma preview")}: ${link.name}`}
        sandbox={EMBED_SANDBOX}
        referrerPolicy="strict-origin-when-cross-origin"
        loading="lazy"
        allowFullScreen
        onLoad={() => setLoaded(true)}
      />
      {!loaded && (
        <SkeletonRegion label={t("Loading Figma preview")} className="figma-embed__skeleton">
          <SkeletonBlock width="100%" height="100%" />
        </SkeletonRegion>
      )}
    </div>
  );
}
