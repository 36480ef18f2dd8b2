import type { ErrorCode } from "@shared/errors/codes";
import { msg } from "@shared/i18n/msg";
import { type CloudDriveFile, DROPBOX_FOLDER_MIME, ONEDRIVE_FOLDER_MIME } from "@shared/integrations/cloud-drives";
import {
  type DriveLinkKind,
  driveLinkKindSchema,
  externalAttachmentProviderLabel,
} from "@shared/productivity/task-links";
import type { ComponentType } from "react";
import { t } from "../../base/i18n";
import { type CloudMarkProps, DropboxIcon, GoogleDriveIcon, OneDriveIcon } from "./marks";

/** In the order in which they are shown. */
export const CLOUD_PROVIDER_IDS = driveLinkKindSchema.options;

export interface CloudFilePage {
  files: readonly CloudDriveFile[];
  nextPageToken: string | null;
}

export interface CloudFilesQuery {
  q?: string;
  folderId?: string;
  pageToken?: string;
  pageSize: number;
}

export interface CloudProvider {
  id: DriveLinkKind;
  label: string;
  shortLabel: string;
  addHint: string;
  /** Shown below the provider's name if no account is connected. */
  bannerHint: string;
  Icon: ComponentType<CloudMarkProps>;
  supportsFolders: boolean;
  /** These errors mean that the account has to be connected again. */
  tokenRevokedCodes: readonly ErrorCode[];
  picker: {
    /** "pages" shows a single page, "load-more" all loaded ones. */
    paging: "pages" | "load-more";
    pageSize: number;
    searchPlaceholder: string;
    searchAriaLabel: string;
    browseHint: string | null;
    rootLabel: string;
    emptyCopy: (query: string, inFolder?: boolean) => { title: string; hint: string };
  };
  listFiles: (teamId: string, connectionId: string, query: CloudFilesQuery) => Promise<CloudFilePage>;
}

function emptyCopyOf(rootTitle: string, rootHint: string, folderHint?: string): CloudProvider["picker"]["emptyCopy"] {
  return (query, inFolder) => {
    if (query.trim()) {
      return { title: "No files match your search", hint: t("Try another name or clear the search.") };
    }
    return inFolder && folderHint
      ? { title: "This folder is empty", hint: t(folderHint) }
      : { title: rootTitle, hint: t(rootHint) };
  };
}

const OPEN_A_FOLDER = msg("Open a folder below or search by file name to find files in subfolders.");

const CLOUD_PROVIDER_REGISTRY: Record<DriveLinkKind, CloudProvider> = {
  google_drive: {
    id: "google_drive",
    label: externalAttachmentProviderLabel("google_drive"),
    shortLabel: "Drive",
    addHint: "Link files from Google Drive. Linked files stay in Drive.",
    bannerHint: "Link team files without uploading copies. Files stay in your Drive.",
    Icon: GoogleDriveIcon,
    supportsFolders: false,
    tokenRevokedCodes: ["DRIVE_TOKEN_REVOKED", "DRIVE_SCOPE_INSUFFICIENT"],
    picker: {
      paging: "pages",
      pageSize: 25,
      searchPlaceholder: "Search Drive files…",
      searchAriaLabel: "Search Google Drive files",
      browseHint: null,
      rootLabel: "Google Drive",
      emptyCopy: emptyCopyOf(
        "No Drive files found",
        msg("Try searching by name, or switch to another connected account."),
      ),
    },
    listFiles: (...request) => window.cloudConnections.listGoogleDriveFiles(...request),
  },
  onedrive: {
    id: "onedrive",
    label: externalAttachmentProviderLabel("onedrive"),
    shortLabel: "OneDrive",
    addHint: "Link files from OneDrive. Linked files stay in OneDrive.",
    bannerHint: "Link team files without uploading copies. Files stay in your OneDrive.",
    Icon: OneDriveIcon,
    supportsFolders: true,
    tokenRevokedCodes: ["ONEDRIVE_TOKEN_REVOKED"],
    picker: {
      paging: "load-more",
      pageSize: 50,
      searchPlaceholder: "Search OneDrive files…",
      searchAriaLabel: "Search OneDrive files",
      browseHint: "Open folders to browse, or search by file name across your OneDrive.",
      rootLabel: "OneDrive",
      emptyCopy: emptyCopyOf(
        "No files in OneDrive root",
        OPEN_A_FOLDER,
        msg("Open another folder, go back to OneDrive, or search by file name."),
      ),
    },
    listFiles: (...request) => window.cloudConnections.listOneDriveFiles(...request),
  },
  dropbox: {
    id: "dropbox",
    label: externalAttachmentProviderLabel("dropbox"),
    shortLabel: "Dropbox",
    addHint: "Link files from Dropbox. Linked files stay in Dropbox.",
    bannerHint: "Link team files without uploading copies. Files stay in your Dropbox.",
    Icon: DropboxIcon,
    supportsFolders: true,
    tokenRevokedCodes: ["DROPBOX_TOKEN_REVOKED", "DROPBOX_SCOPE_INSUFFICIENT"],
    picker: {
      paging: "load-more",
      pageSize: 50,
      searchPlaceholder: "Search Dropbox files…",
      searchAriaLabel: "Search Dropbox files",
      browseHint: "Open folders to browse, or search by file name across your Dropbox.",
      rootLabel: "Dropbox",
      emptyCopy: emptyCopyOf(
        "No files in your Dropbox root",
        OPEN_A_FOLDER,
        msg("Open another folder, go back to Dropbox, or search by file name."),
      ),
    },
    listFiles: (...request) => window.cloudConnections.listDropboxFiles(...request),
  },
};

export const getCloudProvider = (id: DriveLinkKind): CloudProvider => CLOUD_PROVIDER_REGISTRY[id];

export const ALL_TOKEN_REVOKED_CODES: ReadonlySet<string> = new Set(
  CLOUD_PROVIDER_IDS.flatMap((id) => getCloudProvider(id).tokenRevokedCodes),
);

export const isCloudFolderItem = (
  { supportsFolders }: CloudProvider,
  { isFolder, mimeType }: CloudDriveFile,
): boolean =>
  supportsFolders && (isFolder === true || [ONEDRIVE_FOLDER_MIME, DROPBOX_FOLDER_MIME, "folder"].includes(mimeType));

export function resolveCloudPickerModalTitle(provider: DriveLinkKind, context: "library" | "attachment" = "library") {
  const { label } = getCloudProvider(provider);
  return context === "library" ? t("Pick from {{label}}", { label }) : t("Attach from {{label}}", { label });
}
