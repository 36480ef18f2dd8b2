import type { ComponentProps } from "react";
import { useTranslation } from "../../base/i18n";
import { RdIcon } from "../../kit/rd-icon";
import "./prop-row.css";

export function TaskEstimateInput(input: ComponentProps<"input"> & { value: string }) {
  const { t } = useTranslation();
  const { value, disabled } = input;
  return (
    <label className="prop__value prop__value--hours">
      {value === "" && !disabled && <RdIcon name="plus" size="sm" />}
      <input
        {...input}
        type="number"
        min={0}
        max={9999}
        step={0.5}
        aria-label={t("Estimate in hours")}
        placeholder={t("Add hours")}
      />
      {value !== "" && <span aria-hidden="true">{Number(value) === 1 ? t("hour") : t("hours")}</span>}
    </label>
  );
}
