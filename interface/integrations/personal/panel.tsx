import { useSearchParams } from "react-router";
import { useAddressWriter, withParams } from "../../base/address-writer";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { Chip } from "../../kit/chip";
import { ModalShell } from "../../kit/dialog/modal-shell";
import { SettingsPanelMeasure, SettingsPanelTitle, SettingsSetGroup } from "../../kit/settings-rows";
import { IntegrationRow } from "../kit/rows";
import { IntegrationStack } from "../kit/section";
import { SummaryText } from "../kit/summary-text";
import { PERSONAL_INTEGRATIONS, type PersonalIntegration } from "./table";

const PERSONAL_INTEGRATION_PARAM = "integration";

/** The open integration is stored in the address, so that other screens can link to it. */
export function IntegrationsSettingsSection() {
  const { t } = useTranslation();
  const openId = useSearchParams()[0].get(PERSONAL_INTEGRATION_PARAM);
  const write = useAddressWriter();
  const show = (id: string | null) =>
    write(
      ({ params }) => withParams(params, { [PERSONAL_INTEGRATION_PARAM]: id }),
      id ? { push: { state: null } } : {},
    );
  return (
    <SettingsPanelMeasure>
      <IntegrationStack>
        <SettingsPanelTitle>{t("Integrations")}</SettingsPanelTitle>
        <section aria-label={t("Integrations")}>
          <SettingsSetGroup>
            {PERSONAL_INTEGRATIONS.map((integration) => (
              <PersonalIntegrationRow key={integration.id} integration={integration} onOpen={show} />
            ))}
          </SettingsSetGroup>
        </section>
      </IntegrationStack>
      {PERSONAL_INTEGRATIONS.map(({ id, name, description, Section }) => (
        <ModalShell key={id} wide open={id === openId} title={t(name)} onClose={() => show(null)}>
          <IntegrationStack>
            <p className="service-description">{t(description)}</p>
            <Section />
          </IntegrationStack>
        </ModalShell>
      ))}
    </SettingsPanelMeasure>
  );
}

interface PersonalIntegrationRowProps {
  integration: PersonalIntegration;
  onOpen: (id: string) => void;
}

function PersonalIntegrationRow({ integration, onOpen }: PersonalIntegrationRowProps) {
  const { t } = useTranslation();
  const { summary, loading } = integration.useSummary();
  const name = t(integration.name);
  return (
    <IntegrationRow
      icon={integration.icon}
      title={name}
      meta={<SummaryText name={name} summary={summary} loading={loading} />}
      end={
        <>
          {!loading && summary.attention && (
            <Chip variant="status" tone="danger">
              {summary.attention}
            </Chip>
          )}
          <Button
            size="sm"
            aria-label={summary.connected ? t("Manage {{name}}", { name }) : t("Connect {{name}}", { name })}
            aria-describedby={undefined}
            aria-description={summary.attention ?? undefined}
            disabled={loading}
            onClick={() => onOpen(integration.id)}
          >
            {summary.connected ? t("Manage") : t("Connect")}
          </Button>
        </>
      }
    />
  );
}
