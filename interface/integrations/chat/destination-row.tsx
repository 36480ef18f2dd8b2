import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { Chip } from "../../kit/chip";
import { formatRelativeTimeWithin } from "../../kit/dates/format";
import type { ContextMenuItem } from "../../kit/menus/context-menu-items";
import { RowMenu } from "../../kit/menus/row-menu";
import { RdIcon, type RdIconName } from "../../kit/rd-icon";
import { SettingsSetRowActions } from "../../kit/settings-rows";
import { HealthChip, IntegrationCaption, IntegrationRow } from "../kit/rows";
import { joinMeta } from "../kit/wording";
import { chatChannelLabel } from "./discord-destinations";
import type { ChatDestination, ChatTask } from "./form";
import type { ChatService } from "./services";
import type { ChatActions } from "./use-actions";

interface DestinationRowProps {
  service: ChatService;
  destination: ChatDestination;
  canManage: boolean;
  actions: ChatActions;
  onOpen: (task: ChatTask) => void;
  onRemove: (destination: ChatDestination) => void;
}

const item = (id: string, label: string, icon: RdIconName, onSelect: () => unknown) => ({
  id,
  label,
  icon: <RdIcon name={icon} size="sm" />,
  onSelect,
});

export function DestinationRow({ service, destination, canManage, actions, onOpen, onRemove }: DestinationRowProps) {
  const { t } = useTranslation();
  const { id, name, channelName, events, enabled, health, lastDeliveredAt } = destination;
  const busy = actions.isBusy(id);
  const replaceWebhook = () => onOpen({ mode: "replace", destination });
  const items: ContextMenuItem[] = [
    item("test", t("Send test"), "message", () => actions.test(destination)),
    item("edit", t("Edit events"), "sliders", () => onOpen({ mode: "edit", destination })),
    item("pause", enabled ? t("Pause") : t("Resume"), enabled ? "clock" : "play", () =>
      actions.togglePaused(destination),
    ),
    ...(service.target === "webhookUrl" ? [item("replace", t("Replace webhook"), "link", replaceWebhook)] : []),
    { ...item("remove", t("Remove"), "trash", () => onRemove(destination)), destructive: true },
  ];
  return (
    <IntegrationRow
      icon={<service.Icon />}
      title={name}
      meta={joinMeta(
        channelName && chatChannelLabel(destination),
        events.length === 1 ? t("1 event") : t("{{count}} events", { count: events.length }),
      )}
      error={actions.errorOf(id)}
      end={
        <>
          {!enabled && <Chip variant="status">{t("Paused")}</Chip>}
          {(canManage || service.showsHealthToAll) && <HealthChip health={health} />}
          <IntegrationCaption>
            {lastDeliveredAt && t("Last post {{when}}", { when: formatRelativeTimeWithin(lastDeliveredAt) })}
          </IntegrationCaption>
          {canManage && (
            <SettingsSetRowActions>
              {health === "invalid" && (
                <Button
                  size="sm"
                  aria-label={t("Replace webhook for {{name}}", { name })}
                  disabled={busy}
                  onClick={replaceWebhook}
                >
                  {t("Replace webhook")}
                </Button>
              )}
              <RowMenu namesRow label={t(service.texts.menu, { name })} items={items} disabled={busy} />
            </SettingsSetRowActions>
          )}
        </>
      }
    />
  );
}
