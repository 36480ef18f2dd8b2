import { TASK_FIGMA_LINK_MAX } from "@shared/common/limits";
import type { ErrorCode } from "@shared/errors/codes";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { figmaKindLabel } from "@shared/integrations/figma";
import { parseFigmaUrl } from "@shared/integrations/figma-urls";
import { type CreateFigmaLinkRequest, type FigmaLink, isFigmaEmbedUrl } from "@shared/productivity/task-links";
import { openLinkExternally } from "../../app/links";
import { t } from "../../base/i18n";
import { checkLinkInput, type LinkCheck } from "../../kit/link-field/link-check";

export const FIGMA_SETTINGS_HREF = "/home/settings?panel=integrations&integration=figma";

export const messageOf = (code: ErrorCode): string => t(getUserErrorMessage(code));

export const figmaLimitMessage = (): string => messageOf("FIGMA_LINK_LIMIT_REACHED");
export const figmaInvalidLinkMessage = (): string => messageOf("FIGMA_URL_INVALID");
export const figmaReconnectMessage = (): string => messageOf("FIGMA_REAUTH_REQUIRED");

export const isFigmaLinkAtLimit = (links: readonly unknown[]): boolean => links.length >= TASK_FIGMA_LINK_MAX;

/** Whether the file or frame that a request wants to link is linked. */
export function hasFigmaLink(links: readonly FigmaLink[], request: CreateFigmaLinkRequest): boolean {
  const wanted = "url" in request ? parseFigmaUrl(request.url) : request;
  return links.some(({ fileKey, nodeId }) => fileKey === wanted?.fileKey && nodeId === (wanted.nodeId ?? null));
}

/** Links to a file and to a frame in it count as different. */
export const validateFigmaLinkInput = (
  value: string,
  existing: readonly Pick<FigmaLink, "fileKey" | "nodeId">[],
): LinkCheck =>
  checkLinkInput(value, {
    atLimit: isFigmaLinkAtLimit(existing),
    parse: parseFigmaUrl,
    isDuplicate: ({ fileKey, nodeId }) => existing.some((link) => link.fileKey === fileKey && link.nodeId === nodeId),
    messages: {
      limit: figmaLimitMessage(),
      invalid: figmaInvalidLinkMessage(),
      duplicate: messageOf("FIGMA_LINK_DUPLICATE"),
      ok: ({ kind }) => `Adds a ${figmaKindLabel(kind)} link`,
    },
  });

export const isAmong =
  (...codes: ErrorCode[]) =>
  (code: string | null | undefined): boolean =>
    codes.some((known) => known === code);

export const isFigmaUrlFieldError = isAmong(
  "FIGMA_URL_INVALID",
  "FIGMA_LINK_DUPLICATE",
  "FIGMA_FILE_NOT_ACCESSIBLE",
  "FIGMA_ITEM_NOT_FOUND",
);
export const isFigmaConnectionError = isAmong("FIGMA_NOT_CONNECTED", "FIGMA_REAUTH_REQUIRED");

export const figmaConnectionActionLabel = (code: string): string =>
  code === "FIGMA_REAUTH_REQUIRED" ? t("Reconnect Figma") : t("Connect Figma");

export const figmaLinkSubtitle = ({ kind, stale }: FigmaLink): string =>
  [figmaKindLabel(kind), ...(stale ? [t("Preview out of date")] : [])].join(" · ");

export const canEmbedFigmaLink = (link: FigmaLink): boolean => isFigmaEmbedUrl(link.embedUrl);

export const openFigmaUrl = (url: string): boolean => parseFigmaUrl(url) !== null && openLinkExternally(url);
