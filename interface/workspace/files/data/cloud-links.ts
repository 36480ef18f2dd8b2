import type { CloudDriveFile } from "@shared/integrations/cloud-drives";
import type { DriveLinkKind } from "@shared/productivity/task-links";
import type { TeamFile } from "@shared/teams/files";
import { useMemo } from "react";
import { resolveErrorMessage } from "../../../base/error-messages";
import { t } from "../../../base/i18n";
import { dispatchTeamFilesDataChanged } from "../../../data/data-events";
import { useResource } from "../../../data/resource";
import { watchAccount } from "../../../data/write-queue";
import { cloudProviderLabel } from "../../../integrations/cloud/connections";
import { buildDriveLinkRequest } from "../../../integrations/cloud/drive-link-request";
import {
  type ReportCloudLinkProgress,
  runCloudLinkFileWithAnimatedProgress,
} from "../../../integrations/cloud/link-progress";
import type { CloudPick } from "../../../integrations/cloud/picker/use-model";
import type { useToast } from "../../../kit/toasts/toast-provider";
import { describeAdditions, leaveOutDuplicates } from "./additions";
import { driveLinks, showNewTeamFile } from "./library";

const linkedIds = (files: readonly TeamFile[], provider: DriveLinkKind): string[] =>
  files.flatMap(({ origin }) => (origin.source === "drive" && origin.kind === provider ? origin.externalId : []));

/** The files of a provider that are linked to the team. Without a provider, nothing is loaded. */
export function useLinkedExternalIds(teamId: string, provider: DriveLinkKind | null): ReadonlySet<string> {
  const { data } = useResource(driveLinks, provider && teamId, { forceOnMount: true });
  return useMemo(() => new Set(provider ? linkedIds(data, provider) : []), [data, provider]);
}

interface CloudLinking {
  teamId: string;
  provider: DriveLinkKind;
  toast: ReturnType<typeof useToast>["toast"];
  /** Called with null after the last file. */
  onFile: (name: string | null) => void;
  onProgress: ReportCloudLinkProgress;
}

/** Links all files that aren't linked yet and continues after errors. Only rejects if none could be linked. */
export async function linkCloudFiles(
  { files, connectionId }: CloudPick,
  { teamId, provider, toast, onFile, onProgress }: CloudLinking,
): Promise<void> {
  const label = cloudProviderLabel(provider);
  const isSameAccount = watchAccount();
  const held = linkedIds(await driveLinks.load(teamId, { force: true }), provider);
  const { fresh, duplicates } = leaveOutDuplicates(files, held, ({ externalId }) => externalId);

  const failures: unknown[] = [];
  const link = async (file: CloudDriveFile) =>
    showNewTeamFile(
      await window.integrations.linkDriveFileToLibrary(teamId, buildDriveLinkRequest(provider, file, connectionId)),
    );
  for (const [index, file] of fresh.entries()) {
    onFile(file.name);
    await runCloudLinkFileWithAnimatedProgress(file.name, index + 1, fresh.length, onProgress, () => link(file)).catch(
      (failure: unknown) => failures.push(failure),
    );
    if (!isSameAccount()) {
      return;
    }
  }
  onFile(null);

  const added = fresh.length - failures.length;
  if (added > 0) {
    dispatchTeamFilesDataChanged({ teamId });
  }
  const news = describeAdditions({ added, duplicates: duplicates.map(({ name }) => name) }, label);
  if (news && (fresh.length !== 1 || added === 1)) {
    toast[news.tone](news.message);
  }
  if (failures.length > 0) {
    const failure = failures.at(-1);
    if (added === 0) {
      toast.error(resolveErrorMessage(failure, t("Could not link {{provider}} file", { provider: label })));
      throw failure;
    }
    const reason = resolveErrorMessage(failure, "Some files could not be linked");
    toast.error(`${t("Linked {{linked}} of {{count}} files.", { linked: added, count: fresh.length })} ${reason}`);
  }
}
