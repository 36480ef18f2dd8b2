/*
 * Plays the part of three cloud drives that share one fixed set of files. listDriveFiles filters
 * the set, puts folders in front if the provider has them, applies the search and cuts out a page.
 * Nothing is stored between calls, as the page token itself holds the position.
 */
import type { CloudDriveFile } from "@shared/integrations/cloud-drives";
import { DROPBOX_FOLDER_MIME, ONEDRIVE_FOLDER_MIME } from "@shared/integrations/cloud-drives";
import type { DriveLinkKind } from "@shared/productivity/task-links";
import { pastDay } from "../seeds/days";

/**
 * A site without a folderMime has no folders, and its files are listed flat.
 */
const SITES: Readonly<Record<DriveLinkKind, { address: string; folderMime?: string }>> = {
  google_drive: { address: "https://drive.google.com/file/d/" },
  onedrive: { address: "https://onedrive.live.com/?id=", folderMime: ONEDRIVE_FOLDER_MIME },
  dropbox: { address: "https://www.dropbox.com/home/", folderMime: DROPBOX_FOLDER_MIME },
};

const SPREADSHEET = "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet";

/** `day` is when a file was last changed, counted from today. Files without a folder are at the top level. */
const FILES: readonly { name: string; mimeType: string; sizeBytes: number; day: number; folder?: string }[] = [
  { name: "Opening weekend budget.xlsx", mimeType: SPREADSHEET, sizeBytes: 48_120, day: -1 },
  { name: "Dock permit, Fish Market.pdf", mimeType: "application/pdf", sizeBytes: 312_400, day: -3 },
  { name: "Rental terms, new season.docx", mimeType: "application/msword", sizeBytes: 27_900, day: -8 },
  { name: "Quay kiosk, front.jpg", mimeType: "image/jpeg", sizeBytes: 2_204_000, day: -12, folder: "Photos" },
  { name: "Cargo bikes, blue.jpg", mimeType: "image/jpeg", sizeBytes: 1_870_500, day: -14, folder: "Photos" },
  // Enough files for a second page with every provider.
  ...Array.from({ length: 52 }, (_, week) => ({
    name: `Rentals, week ${52 - week}.pdf`,
    mimeType: "application/pdf",
    sizeBytes: 61_000 + week * 370,
    day: -15 - week * 7,
    folder: "Reports",
  })),
];

export interface DriveQuery {
  q?: string | undefined;
  folderId?: string | undefined;
  /**
   * The position of the first entry as text, taken from the nextPageToken of the page before. It
   * fits only the same folder and search.
   */
  pageToken?: string | undefined;
  pageSize: number;
}

/**
 * "Dock permit, Fish Market.pdf" becomes dock-permit-fish-market-pdf. Names have to differ in more
 * than case and punctuation, or their ids would be the same.
 */
const idOf = (name: string) => name.toLowerCase().replace(/\W+/g, "-");

/** Returns the files in a folder of a drive. If the provider has no folders, these are all files. */
export function listDriveFiles(kind: DriveLinkKind, { q = "", folderId, pageToken, pageSize }: DriveQuery) {
  const { address, folderMime } = SITES[kind];
  const describe = ({ name, mimeType, sizeBytes, day }: (typeof FILES)[number]): CloudDriveFile => ({
    externalId: idOf(name),
    name,
    mimeType,
    sizeBytes,
    webViewLink: address + idOf(name),
    modifiedTime: pastDay(day, "11:20"),
  });
  // A search covers the files of all folders. Without one, a file's folder has to match, and at
  // the top level both sides are undefined.
  const files = FILES.filter(({ folder }) => !folderMime || q || (folder && idOf(folder)) === folderId).map(describe);
  // Folders appear only at the top level, as they aren't nested. The empty array makes flatMap
  // drop files without a folder.
  const folders = folderMime && !folderId ? [...new Set(FILES.flatMap(({ folder = [] }) => folder))] : [];
  const entries = folders.map((name) => ({
    externalId: idOf(name),
    name,
    mimeType: folderMime ?? "",
    webViewLink: address + idOf(name),
    isFolder: true,
  }));
  const found = [...entries, ...files].filter(({ name }) => name.toLowerCase().includes(q.toLowerCase()));
  const start = Number(pageToken ?? 0);
  const end = start + pageSize;
  // The 57 files of Google Drive with a page size of 50 give the token "50" first, then 7 files
  // and null. A page that ends exactly at the last entry gives null too.
  return { files: found.slice(start, end), nextPageToken: end < found.length ? String(end) : null };
}
