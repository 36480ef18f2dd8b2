import type { SlackEvent } from "@shared/integrations/chat-destinations";
import { type ReactNode, type RefCallback, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { IntegrationAddRow, IntegrationCaption, IntegrationLinkedGroup } from "../kit/rows";
import { useRemovalQuestion } from "../kit/use-removal-question";
import { DestinationDialog } from "./destination-dialog";
import { DestinationRow } from "./destination-row";
import type { ChatDestination, ChatTask } from "./form";
import type { ChatService } from "./services";
import { useChatActions } from "./use-actions";

interface ChatDestinationsProps {
  service: ChatService;
  teamId: string;
  list: { destinations: readonly ChatDestination[]; limit: number; availableEvents: readonly SlackEvent[] };
  canManage: boolean;
  /** Shown if the list is empty and the user can't add anything. */
  empty?: string;
  /** Shown instead of an empty list. */
  renderInvitation?: (add: () => void, ref: RefCallback<HTMLElement>) => ReactNode;
}

/** The Slack or Discord channels to which a team's events are posted. Use it inside an `IntegrationStack`. */
export function ChatDestinations({ service, teamId, list, canManage, empty, renderInvitation }: ChatDestinationsProps) {
  const { t } = useTranslation();
  const { destinations, limit } = list;
  const actions = useChatActions(service, teamId);
  const [dialog, setDialog] = useState<{ task: ChatTask; open: boolean } | null>(null);
  const removal = useRemovalQuestion<ChatDestination>({
    run: actions.remove,
    failureMessage: service.texts.removeFailure,
    copy: ({ name }) => ({
      title: t("Remove {{name}}?", { name }),
      message: t(service.texts.removeMessage),
      confirmLabel: t("Remove"),
    }),
  });

  const open = (task: ChatTask) => setDialog({ task, open: true });
  const add = () => open({ mode: "create" });
  const limitCaption = canManage && destinations.length >= limit ? t(service.texts.limit, { limit }) : undefined;
  const addRow = canManage && (
    <IntegrationAddRow
      label={t(service.texts.add)}
      disabled={limitCaption !== undefined}
      title={limitCaption}
      aria-haspopup="dialog"
      onClick={add}
    />
  );
  return (
    <>
      {destinations.length === 0 && renderInvitation ? (
        renderInvitation(add, removal.addRef)
      ) : (
        <IntegrationLinkedGroup title={t("Channels")} add={addRow} empty={empty} isEmpty={destinations.length === 0}>
          {destinations.map((destination) => (
            <DestinationRow
              key={destination.id}
              {...{ service, destination, canManage, actions }}
              onOpen={open}
              onRemove={removal.ask}
            />
          ))}
        </IntegrationLinkedGroup>
      )}
      <IntegrationCaption>{limitCaption}</IntegrationCaption>
      {removal.dialog}
      {dialog && (
        <DestinationDialog
          {...dialog}
          service={service}
          teamId={teamId}
          availableEvents={list.availableEvents}
          onSave={actions.save}
          onClose={() => setDialog({ ...dialog, open: false })}
          onExited={() => setDialog((current) => (current?.open ? current : null))}
        />
      )}
    </>
  );
}
