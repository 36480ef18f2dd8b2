import { type FigmaResolvedItem, figmaBrowseFileSchema } from "@shared/integrations/figma";
import { type ParsedFigmaUrl, parseFigmaUrl } from "@shared/integrations/figma-urls";
import { FIGMA_EMBED_HOST } from "@shared/productivity/task-links";
import { pastDay } from "../seeds/days";

export const FIGMA_TEAM = { id: "1188220001", name: "Harbour Cycles" };

export const FIGMA_PROJECTS = [
  { id: "220100", name: "Rental app" },
  { id: "220200", name: "Shop and signs" },
];

/** This project was deleted in Figma. Users who have saved it are told so. */
export const DELETED_FIGMA_PROJECT = { id: "220300", name: "Old brand" };

/** No account may open this file. */
export const LOCKED_FIGMA_FILE_KEY = "kQr7Locked00004";

const SCREENS = ["Unlock a bike", "End a ride", "Pay", "Receipt", "Report damage", "Find a dock", "Sign up"];
const STAGES = ["sketches", "first draft", "for review", "final"];

/** The rental app has more files than one page holds. */
const FILES = [
  { project: "220100", fileKey: "kQr7RentalApp01", name: "Rental app, screens", day: -1 },
  { project: "220100", fileKey: "kQr7DockMap0002", name: "Dock map", day: -9 },
  ...SCREENS.flatMap((screen) => STAGES.map((stage) => `${screen}, ${stage}`)).map((name, index) => ({
    project: "220100",
    fileKey: `kQr7Screen${100 + index}`,
    name,
    day: -10 - index,
  })),
  { project: "220200", fileKey: "kQr7DockSigns03", name: "Signs for the docks", day: -3 },
];

export const filesOf = (project: string, q = "") =>
  FILES.filter((file) => file.project === project && file.name.toLowerCase().includes(q.toLowerCase())).map(
    ({ fileKey, name, day }) =>
      figmaBrowseFileSchema.parse({
        fileKey,
        name,
        thumbnailUrl: null,
        lastModified: pastDay(day, "14:05"),
        url: `https://www.figma.com/design/${fileKey}`,
      }),
  );

/** Returns the file at an address. One that isn't listed above gets a general name. */
export function resolveFigmaFile({ url, fileKey, nodeId, kind }: ParsedFigmaUrl): FigmaResolvedItem {
  const name = FILES.find((file) => file.fileKey === fileKey)?.name ?? "Shared file";
  const { pathname, search } = new URL(url);
  return {
    fileKey,
    nodeId,
    kind,
    name,
    url,
    embedUrl: `https://${FIGMA_EMBED_HOST}${pathname}${search}`,
    thumbnailUrl: null,
  };
}

/** Returns the parsed address of a file that was picked from a list. */
export const parseFigmaPick = ({ fileKey, nodeId }: { fileKey: string; nodeId?: string | undefined }) =>
  parseFigmaUrl(`https://www.figma.com/design/${fileKey}${nodeId ? `?node-id=${nodeId}` : ""}`);
