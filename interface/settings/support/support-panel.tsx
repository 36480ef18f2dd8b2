import { USER_TROUBLESHOOTING_RUNBOOK_LABEL, USER_TROUBLESHOOTING_RUNBOOK_URL } from "@shared/links/web-site";
import type { SupportTicketCategory } from "@shared/support/tickets";
import { useSearchParams } from "react-router";
import { parseSupportSearchParams } from "../../app/support-search-params";
import { useAddressWriter, withParams } from "../../base/address-writer";
import { useTranslation } from "../../base/i18n";
import { RdIcon } from "../../kit/rd-icon";
import {
  SettingsOutsideLinkRow,
  SettingsPanelMeasure,
  SettingsPanelTitle,
  SettingsPressableRow,
  SettingsSetGroup,
  SettingsSetHeading,
} from "../../kit/settings-rows";
import { useToast } from "../../kit/toasts/toast-provider";
import SupportTicketDetailView from "../../support/conversation/detail-view";
import { CreateSupportTicketDialog } from "./create-ticket-dialog";
import { useHiddenTickets } from "./hidden-tickets";
import { SupportTicketList } from "./ticket-list";

export function SettingsSupportPanel() {
  const { t } = useTranslation();
  const { toast } = useToast();
  const [params] = useSearchParams();
  const writeAddress = useAddressWriter();
  const hidden = useHiddenTickets();
  const { ticketId, createTicket, category, attachLog } = parseSupportSearchParams(params);

  /** The topic stays in the address until the user selects another one. */
  const change = (values: Record<string, string | null>) =>
    writeAddress(({ params }) =>
      withParams(params, { panel: "support", category: parseSupportSearchParams(params).category, ...values }),
    );
  const selectTicket = (id: string | null) => change({ ticket: id, create: null });

  function hideTicket(id: string) {
    hidden.hide(id);
    toast.success(t("Ticket hidden from this list"));
    selectTicket(null);
  }

  return (
    <SettingsPanelMeasure>
      <SettingsPanelTitle>{t("Contact support")}</SettingsPanelTitle>
      {ticketId ? (
        <SupportTicketDetailView
          key={ticketId}
          ticketId={ticketId}
          onBack={() => selectTicket(null)}
          onHideTicket={hideTicket}
        />
      ) : (
        <>
          <p className="set-panel__lead">{t("We reply by email and here, usually within one business day.")}</p>
          <QuickHelp onCreate={(topic) => change({ ticket: null, create: "1", category: topic })} />
          <SupportTicketList hidden={hidden} onSelect={selectTicket} />
        </>
      )}
      <CreateSupportTicketDialog
        open={createTicket && !ticketId}
        initialCategory={category}
        initialIncludeLog={attachLog}
        onClose={() => change({ create: null })}
        onCreated={selectTicket}
      />
    </SettingsPanelMeasure>
  );
}

function QuickHelp({ onCreate }: { onCreate: (category: SupportTicketCategory) => void }) {
  const { t } = useTranslation();
  const arrow = <RdIcon name="right" size="sm" />;
  return (
    <>
      <SettingsSetHeading>{t("Quick help")}</SettingsSetHeading>
      <SettingsSetGroup>
        {USER_TROUBLESHOOTING_RUNBOOK_URL && (
          <SettingsOutsideLinkRow
            href={USER_TROUBLESHOOTING_RUNBOOK_URL}
            leading={<RdIcon name="help" />}
            title={USER_TROUBLESHOOTING_RUNBOOK_LABEL}
          >
            {arrow}
          </SettingsOutsideLinkRow>
        )}
        <SettingsPressableRow
          leading={<RdIcon name="flag" />}
          title={t("Report a bug")}
          onPress={() => onCreate("bugs")}
        >
          {arrow}
        </SettingsPressableRow>
        <SettingsPressableRow
          leading={<RdIcon name="zap" />}
          title={t("Request a feature")}
          onPress={() => onCreate("feature_request")}
        >
          {arrow}
        </SettingsPressableRow>
      </SettingsSetGroup>
    </>
  );
}
