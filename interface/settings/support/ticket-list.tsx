import { english } from "@shared/i18n/msg";
import { formatSupportTicketStatusLabel, SUPPORT_TICKET_CATEGORY_LABELS } from "@shared/support/ticket-rules";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { Chip } from "../../kit/chip";
import { formatRelativeTime } from "../../kit/dates/format";
import { FormAlert } from "../../kit/fields/form-alert";
import { SettingsPressableRow, SettingsRow, SettingsSetGroup, SettingsSetHeading } from "../../kit/settings-rows";
import { SettingsSkeletonRow } from "../../kit/settings-skeletons";
import { useToast } from "../../kit/toasts/toast-provider";
import { reloadMyTickets, useMyTickets } from "../../support/my-tickets";
import type { HiddenTickets } from "./hidden-tickets";
import { useVisibleLoad } from "./use-visible-load";
import "./ticket-list.css";

interface SupportTicketListProps {
  hidden: HiddenTickets;
  onSelect: (ticketId: string) => void;
}

export function SupportTicketList({ hidden, onSelect }: SupportTicketListProps) {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { data: tickets, error: latestError } = useMyTickets();
  const { loading, error } = useVisibleLoad(reloadMyTickets);
  const hiddenCount = tickets.filter(hidden.isHidden).length;
  const visible = hidden.showHidden ? tickets : tickets.filter((ticket) => !hidden.isHidden(ticket));

  function unhide(ticketId: string) {
    hidden.unhide(ticketId);
    toast.success(t("Ticket shown in this list"));
  }

  const rows = visible.map(({ id, subject, category, status, updatedAt }) => (
    <SettingsPressableRow
      key={id}
      title={subject}
      description={`${SUPPORT_TICKET_CATEGORY_LABELS[category]} · ${formatRelativeTime(updatedAt)}`}
      onPress={() => onSelect(id)}
    >
      {hidden.ids.includes(id) ? (
        <Button variant="ghost" onClick={() => unhide(id)}>
          {t("Unhide")}
        </Button>
      ) : (
        <Chip variant="status" tone={status === "awaiting_user" ? "info" : "neutral"}>
          {formatSupportTicketStatusLabel(status)}
        </Chip>
      )}
    </SettingsPressableRow>
  ));

  return (
    <>
      <SettingsSetHeading>{t("Your requests")}</SettingsSetHeading>
      {/* Errors of background reloads aren't shown. */}
      <FormAlert variant="error" message={latestError && error} />
      <SettingsSetGroup>
        {loading && <SettingsSkeletonRow titleWidth="min(16rem, 60%)" metaWidth="min(12rem, 40%)" />}
        {!loading && (rows.length > 0 ? rows : <NoRequestsRow hiddenCount={hiddenCount} />)}
      </SettingsSetGroup>
      {hiddenCount > 0 && (
        <Button variant="ghost" className="ticket-list__toggle" onClick={hidden.toggleShowHidden}>
          {hidden.showHidden ? t("Hide hidden") : t("Show hidden ({{hiddenCount}})", { hiddenCount })}
        </Button>
      )}
    </>
  );
}

function NoRequestsRow({ hiddenCount }: { hiddenCount: number }) {
  const { t } = useTranslation();
  return hiddenCount > 0 ? (
    <SettingsRow
      title={english("No requests in this list")}
      description={t("Hidden requests stay on the server. Show hidden to bring them back.")}
    />
  ) : (
    <SettingsRow
      title={english("No requests yet")}
      description={t("Start a new request when you need help with billing, your account, or the app.")}
    />
  );
}
