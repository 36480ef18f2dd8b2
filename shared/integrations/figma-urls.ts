import { type HttpsAddress, splitHttpsAddress } from "../links/https-address";
import {
  FIGMA_HOSTS,
  FIGMA_URL_MAX_LENGTH,
  FILE_KEY_PATTERN,
  figmaFileKindSchema,
  NODE_ID_PATTERN,
} from "../productivity/task-links";
import type { FigmaFileKind } from "./figma";

export interface ParsedFigmaUrl {
  /** The same for all addresses of one file and frame, whatever other parameters they have. */
  url: string;
  fileKey: string;
  nodeId: string | null;
  kind: FigmaFileKind;
}

export function parseFigmaUrl(raw: string): ParsedFigmaUrl | null {
  const address = splitFigmaAddress(raw);
  const [word, ...segments] = address?.path.replace(/^\/+/, "").split("/") ?? [];
  const kind = figmaFileKindSchema.options.find((known) => known === word);
  const fileKey = readFileKey(segments);
  const nodeId = readNodeId(address?.query);
  if (kind === undefined || fileKey === null || nodeId === false) {
    return null;
  }
  const frame = nodeId === null ? "" : `?node-id=${nodeId}`;
  return { url: `https://${FIGMA_HOSTS[0]}/${kind}/${fileKey}${frame}`, fileKey, nodeId, kind };
}

export interface ParsedFigmaSource {
  kind: "team" | "project";
  id: string;
}

/** The path may contain the id of an organisation, and that of the team before a project. */
const SOURCE_PATH_PATTERN =
  /^\/files(?:\/[0-9]+)?(?:\/team\/[0-9]+(?=\/project\/[0-9]))?\/(team|project)\/([0-9]{1,32})(?:\/|$)/;

export function parseFigmaSourceUrl(raw: string): ParsedFigmaSource | null {
  const [, kind, id] = SOURCE_PATH_PATTERN.exec(splitFigmaAddress(raw)?.path ?? "") ?? [];
  return id === undefined ? null : { kind: kind === "team" ? "team" : "project", id };
}

function splitFigmaAddress(raw: string): HttpsAddress | null {
  const address = raw.trim().length > FIGMA_URL_MAX_LENGTH ? null : splitHttpsAddress(raw);
  return FIGMA_HOSTS.some((host) => host === address?.authority) ? address : null;
}

/** A branch counts as a file of its own. Its key comes after the key of the main file. */
function readFileKey([main = "", word, branch]: string[]): string | null {
  const key = word === "branch" && branch ? branch : main;
  return FILE_KEY_PATTERN.test(key) ? key : null;
}

/** Returns null if the query has no frame, and false if the frame's id is invalid. */
export function readNodeId(query: string | undefined): string | null | false {
  const pair = query?.split("&").find((piece) => piece.startsWith("node-id="));
  if (pair === undefined) {
    return null;
  }
  try {
    const nodeId = decodeURIComponent(pair.slice("node-id=".length).replaceAll("+", " ")).replaceAll(":", "-");
    return NODE_ID_PATTERN.test(nodeId) && nodeId;
  } catch {
    return false; // a malformed escape
  }
}
