import { useTranslation } from "../../../base/i18n";
import { SettingsSwitch } from "../../../kit/fields/switch";
import { DetailDialog } from "../../../kit/page/detail-dialog";
import { SettingsRow, SettingsSetGroup, SettingsSetHeading } from "../../../kit/settings-rows";
import { type HiddenSections, TODAY_MAIN_SECTIONS, TODAY_RAIL_SECTIONS, type TodaySection } from "./sections";

interface Choice {
  hidden: HiddenSections;
  onToggle: (id: TodaySection["id"]) => void;
}

export function TodayCustomizePanel({ open, onClose, ...choice }: Choice & { open: boolean; onClose: () => void }) {
  const { t } = useTranslation();
  return (
    <DetailDialog presentation="panel" title={t("Customize Today")} open={open} onClose={onClose}>
      <div>
        <SectionSwitches {...choice} label={t("Main list")} sections={TODAY_MAIN_SECTIONS} />
        <SectionSwitches {...choice} label={t("Side rail")} sections={TODAY_RAIL_SECTIONS} />
      </div>
    </DetailDialog>
  );
}

function SectionSwitches({
  label,
  sections,
  hidden,
  onToggle,
}: Choice & { label: string; sections: readonly TodaySection[] }) {
  const { t } = useTranslation();
  return (
    <>
      <SettingsSetHeading>{label}</SettingsSetHeading>
      <SettingsSetGroup>
        {sections.map((section) => (
          <SettingsRow key={section.id} title={t(section.label)}>
            <SettingsSwitch
              checked={!hidden.has(section.id)}
              ariaLabel={t("Show {{label}}", { label: t(section.label) })}
              onToggle={() => onToggle(section.id)}
            />
          </SettingsRow>
        ))}
      </SettingsSetGroup>
    </>
  );
}
