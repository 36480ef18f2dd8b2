import { useMemo } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { DatePicker } from "../../kit/date-picker/date-picker";
import { AppSelect } from "../../kit/menus/app-select";
import { decodeReportScope, encodeReportScope, type ReportConfig, reportConfigSchema } from "./config";
import { REPORT_TYPES, withReportType } from "./kinds";
import { REPORT_RANGE_PRESETS, resolveReportRange, withReportRangePreset } from "./presets";
import { buildReportScopeGroups, type ScopeSources } from "./scopes";

const typeSchema = reportConfigSchema.shape.type;
const presetSchema = reportConfigSchema.shape.range.shape.preset;

interface ReportBuilderBarProps {
  config: ReportConfig;
  scopeSources: ScopeSources;
  /** The name of a scope that is no longer in the list. */
  scopeName: string | undefined;
  generating: boolean;
  onChange: (config: ReportConfig) => void;
  onGenerate: () => void;
}

export function ReportBuilderBar(props: ReportBuilderBarProps) {
  const { config, scopeSources, scopeName, generating, onChange, onGenerate } = props;
  const { t } = useTranslation();
  const groups = useMemo(() => buildReportScopeGroups(config.type, scopeSources), [config.type, scopeSources]);
  const scope = encodeReportScope(config.scope);
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset has a layout of its own
    <div className="report-setup" role="group" aria-label={t("Report setup")}>
      <AppSelect
        size="sm"
        aria-label={t("Report")}
        options={typeSchema.options.map((value) => ({ value, label: t(REPORT_TYPES[value].label) }))}
        value={config.type}
        onChange={(type) => onChange(withReportType(config, typeSchema.parse(type)))}
      />
      <AppSelect
        size="sm"
        aria-label={t("Scope")}
        groups={groups}
        value={scope}
        placeholder={scopeName}
        disabled={groups.length === 1 && scope === "company"}
        onChange={(value) => onChange({ ...config, scope: decodeReportScope(value) })}
      />
      <AppSelect
        size="sm"
        aria-label={t("Date range")}
        options={presetSchema.options.map((value) => ({ value, label: t(REPORT_RANGE_PRESETS[value].label) }))}
        value={config.range.preset}
        onChange={(preset) => onChange(withReportRangePreset(config, presetSchema.parse(preset), new Date()))}
      />
      {config.range.preset === "custom" && <CustomRangeFields config={config} onChange={onChange} />}
      <Button
        variant="primary"
        size="sm"
        disabled={!resolveReportRange(config.range, new Date())}
        loading={generating}
        loadingLabel={t("Generating…")}
        onClick={onGenerate}
      >
        {t("Generate report")}
      </Button>
    </div>
  );
}

function CustomRangeFields({ config, onChange }: Pick<ReportBuilderBarProps, "config" | "onChange">) {
  const { t } = useTranslation();
  const field = (end: "from" | "to") => ({
    looksBack: true,
    value: config.range[end] ?? "",
    onChange: (day: string) => onChange({ ...config, range: { ...config.range, [end]: day } }),
  });
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset has a layout of its own
    <div role="group" aria-label={t("Custom range")}>
      <DatePicker {...field("from")} placeholder={t("Start")} aria-label={t("Start date")} />
      {t("to")}
      <DatePicker {...field("to")} placeholder={t("End")} aria-label={t("End date")} />
    </div>
  );
}
