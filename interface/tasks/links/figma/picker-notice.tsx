/*
 * Renders the empty state that stands in for the Figma files when none can be listed. The kind
 * selects the title, the hint and the button label from a table, and also what the button does: a
 * missing source leads to the settings, while the two account problems start the connect flow
 * right here. While that flow waits, a notice with a way to cancel replaces the button. An error
 * from the flow appears above it all.
 */
import { useTranslation } from "../../../base/i18n";
import { OAuthWaitingNotice } from "../../../integrations/connect/oauth-waiting-notice";
import { figmaReconnectMessage } from "../../../integrations/figma/links";
import { FigmaIcon } from "../../../integrations/figma/mark";
import { useFigmaConnectActions } from "../../../integrations/figma/use-connect-actions";
import { Button } from "../../../kit/button";
import { FormAlert } from "../../../kit/fields/form-alert";
import { EmptyState } from "../../../kit/states/empty-state";
import type { FigmaNoticeKind } from "./picker-state";

interface FigmaPickerNoticeProps {
  kind: FigmaNoticeKind;
  inTeam: boolean;
  onManageSources: () => void;
  /**
   * The file browser passes its retry here, since its own requests have failed and must be made
   * again. The picker leaves it out when the notice comes from the account state.
   */
  onConnected?: () => unknown;
}

/** Says why there are no files, and what the user can do. */
export function FigmaPickerNotice({ kind, inTeam, onManageSources, onConnected }: FigmaPickerNoticeProps) {
  const { t } = useTranslation();
  const { connecting, actionError, handleConnect, cancelConnect } = useFigmaConnectActions(onConnected);
  // Built on each render, so the texts follow the current language. An entry is needed for each
  // FigmaNoticeKind, as the table is indexed by kind. Only the hint of not-connected depends on
  // inTeam.
  const { title, hint, action } = {
    "no-sources": {
      title: t("Add a Figma team"),
      hint: t("Save a Figma team or project once and its files show up here to pick from."),
      action: t("Add a Figma team"),
    },
    "not-connected": {
      title: t("Figma is not connected"),
      hint: inTeam
        ? t(
            "Connect your Figma account to pick files. A team admin can also connect Figma for the whole team in Team Settings.",
          )
        : t("Connect your Figma account to pick files from your Figma teams."),
      action: t("Connect Figma"),
    },
    reauth: { title: t("Reconnect Figma"), hint: figmaReconnectMessage(), action: t("Reconnect Figma") },
  }[kind];
  return (
    <>
      <FormAlert variant="error" message={actionError} />
      <EmptyState
        icon={<FigmaIcon size={14} />}
        title={title}
        hint={hint}
        action={
          connecting ? (
            <OAuthWaitingNotice onCancel={cancelConnect} />
          ) : (
            <Button variant="primary" onClick={kind === "no-sources" ? onManageSources : handleConnect}>
              {action}
            </Button>
          )
        }
      />
    </>
  );
}
