import { type ReactNode, useRef, useState } from "react";
import { useTranslation } from "../../../base/i18n";
import {
  isTeamFilesTrueEmpty,
  showTeamFilesToolbarBrowseControls,
  showTeamFilesToolbarCreateActions,
} from "../../../core/teams/window-bar";
import { CloudPickers } from "../../../integrations/cloud/picker/pickers";
import { FileInput } from "../../../kit/fields/file-input";
import { FormAlert } from "../../../kit/fields/form-alert";
import { PageShell } from "../../../kit/page/page-shell";
import { ErrorState } from "../../../kit/states/error-state";
import { LoadingOverlay } from "../../../kit/states/loading";
import { useLinkedExternalIds } from "../data/cloud-links";
import { useTeamFiles, useUploadProgress } from "../data/provider";
import { uploadTitle } from "../data/upload-texts";
import { CloudConnectBanner } from "./connect-banner";
import { TeamFilesEmpty } from "./empty";
import { TeamFilesHeader } from "./header";
import { TeamFilesList } from "./list";
import { TeamFilesSkeleton } from "./skeleton";
import { UploadStatus } from "./upload-status";
import { useCloudLinks } from "./use-cloud";

export function TeamFilesPage() {
  const { t } = useTranslation();
  const { teamId, isGuest, files, isFiltered, isLoading, isRefreshing, error, isServerUnreachable, ...actions } =
    useTeamFiles();
  const cloud = useCloudLinks();
  const linkedIds = useLinkedExternalIds(teamId, cloud.picking);
  const fileInput = useRef<HTMLInputElement>(null);
  const chooseFiles = () => fileInput.current?.click();

  // Keep showing the old files until those of the new filter are loaded.
  const [settled, setSettled] = useState(files);
  if (!isLoading && settled !== files) {
    setSettled(files);
  }
  const shown = isLoading ? settled : files;
  // While an empty list is reloaded, it still counts as empty, so that nothing flickers.
  const state = { isLoading, fileCount: shown.length, hasActiveFilters: isFiltered, isGuestView: isGuest };
  const offersAccounts = cloud.mayConnect && !error && isTeamFilesTrueEmpty(state);

  return (
    <>
      {offersAccounts &&
        cloud.providers.map(
          ({ id, isConnected }) => !isConnected && <CloudConnectBanner key={id} teamId={teamId} provider={id} />,
        )}
      <PageShell
        tier="full"
        className="team-files"
        header={
          <TeamFilesHeader
            count={shown.length}
            showBrowse={showTeamFilesToolbarBrowseControls(state)}
            showCreate={showTeamFilesToolbarCreateActions(state)}
            cloud={cloud}
            onUpload={chooseFiles}
          />
        }
      >
        <FileInput ref={fileInput} multiple onFiles={(chosen) => void actions.uploadFiles(chosen)} />
        <UploadStatus />
        {error && shown.length === 0 ? (
          <ErrorState
            message={error}
            onRetry={actions.retry}
            {...(isServerUnreachable && {
              title: t("Server unavailable"),
              hint: t("Your files will appear here once Tarnivex can reach the API again."),
              retryLabel: t("Retry connection"),
            })}
          />
        ) : (
          <>
            <FormAlert variant="error" message={error} />
            <BusyOverlay isRenewing={(isLoading || isRefreshing) && shown.length > 0} linkingFile={cloud.linkingFile}>
              <TeamFilesList files={shown}>
                {isLoading ? <TeamFilesSkeleton /> : <TeamFilesEmpty cloud={cloud} onUpload={chooseFiles} />}
              </TeamFilesList>
            </BusyOverlay>
          </>
        )}
      </PageShell>
      {!isGuest && (
        <CloudPickers
          picking={cloud.picking}
          teamId={teamId}
          linkedExternalIds={linkedIds}
          onClose={cloud.closePicker}
          onSelect={cloud.link}
        />
      )}
    </>
  );
}

interface BusyOverlayProps {
  isRenewing: boolean;
  linkingFile: string | null;
  children: ReactNode;
}

/** A component of its own, so that the progress doesn't redraw the rows. */
function BusyOverlay({ isRenewing, linkingFile, children }: BusyOverlayProps) {
  const { t } = useTranslation();
  const upload = useUploadProgress();
  const renewing = linkingFile === null ? t("Updating files") : t("Linking {{name}}", { name: linkingFile });
  return (
    <LoadingOverlay
      active={isRenewing || linkingFile !== null || upload !== null}
      label={upload ? uploadTitle(upload) : renewing}
    >
      {children}
    </LoadingOverlay>
  );
}
