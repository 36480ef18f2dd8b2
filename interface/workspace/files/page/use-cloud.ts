import { teamDetailHref } from "@shared/links/routes";
import type { DriveLinkKind } from "@shared/productivity/task-links";
import { useState } from "react";
import { useNavigate } from "react-router";
import { useTranslation } from "../../../base/i18n";
import { useTeamPage } from "../../../core/teams/page-context";
import { trackWrite } from "../../../data/pending-writes";
import {
  canConnectCloudAccount,
  connectionsForProvider,
  useCloudConnections,
} from "../../../integrations/cloud/connections";
import type { ReportCloudLinkProgress } from "../../../integrations/cloud/link-progress";
import type { CloudPick } from "../../../integrations/cloud/picker/use-model";
import { CLOUD_PROVIDER_IDS } from "../../../integrations/cloud/providers";
import { useToast } from "../../../kit/toasts/toast-provider";
import { linkCloudFiles } from "../data/cloud-links";
import { useTeamFiles } from "../data/provider";

export interface LinkableProvider {
  id: DriveLinkKind;
  isConnected: boolean;
  /** The account's name, or the number of accounts. */
  account: string | null;
}

export type CloudLinks = ReturnType<typeof useCloudLinks>;

/** The drives from which files can be linked. */
export function useCloudLinks() {
  const { t } = useTranslation();
  const { teamId, isGuest } = useTeamFiles();
  const { callerRole } = useTeamPage();
  const { toast } = useToast();
  const navigate = useNavigate();
  const { data, connections, accountMode, limit } = useCloudConnections(isGuest ? null : teamId);
  const [picking, setPicking] = useState<DriveLinkKind | null>(null);
  const [linkingFile, setLinkingFile] = useState<string | null>(null);

  const providers = CLOUD_PROVIDER_IDS.map((id): LinkableProvider => {
    const accounts = connectionsForProvider(connections, id);
    const [first] = accounts;
    return {
      id,
      isConnected: first !== undefined,
      account:
        accounts.length > 1 ? t("{{count}} accounts", { count: accounts.length }) : first?.accountEmail.trim() || null,
    };
  });
  return {
    providers,
    /** Wait until the accounts are loaded. Otherwise the button would appear for a moment. */
    mayConnect: data !== null && canConnectCloudAccount({ accountMode, callerRole, count: connections.length, limit }),
    picking,
    openPicker: setPicking,
    closePicker: () => setPicking(null),
    linkingFile,
    link: (provider: DriveLinkKind, pick: CloudPick, onProgress: ReportCloudLinkProgress) =>
      trackWrite(linkCloudFiles(pick, { teamId, provider, toast, onFile: setLinkingFile, onProgress })),
    manageAccounts: () => void navigate(teamDetailHref(teamId, { settings: "integrations", integration: "cloud" })),
  };
}
