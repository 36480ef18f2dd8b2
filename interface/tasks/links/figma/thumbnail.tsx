/*
 * Shows a small preview for anything with a thumbnailUrl, with the Figma icon as fallback; the
 * empty alt marks it as decoration.
 */
import { FigmaIcon } from "../../../integrations/figma/mark";
import { Picture } from "../../../kit/picture";
import { LinkTile } from "../link-list";

export const FigmaThumbnail = ({ of }: { of: { thumbnailUrl: string | null } }) => (
  <LinkTile>
    <Picture src={of.thumbnailUrl} alt="" loading="lazy" decoding="async" fallback={<FigmaIcon size={12} />} />
  </LinkTile>
);
