import { AUTOMATION_LIMITS } from "@shared/company/automations/limits";
import type { ReactNode } from "react";
import { bringIntoView } from "../../base/bring-into-view";
import { useTranslation } from "../../base/i18n";
import { FieldError } from "../../kit/fields/field-error";
import { FormAlert } from "../../kit/fields/form-alert";
import { suggestedAutomationName } from "../model/draft";
import type { AutomationBuilderOptions } from "../model/options";
import { ruleSentence } from "../wording/sentence";
import { AutomationFlow } from "./flow";
import { BuilderPanes } from "./panes";
import { AutomationPreview, type TestControls } from "./preview";
import { AutomationSentence } from "./sentence";
import { AutomationStepPanel } from "./step-panel";
import type { BuilderController } from "./use-draft";

interface BuilderProps {
  controller: BuilderController;
  options: AutomationBuilderOptions;
  /** Steps can still be selected. */
  readOnly?: boolean;
  /** Ignores input, for a moment in which a change would be lost. */
  frozen?: boolean;
  banner: string | null;
  onDismissBanner: () => void;
  test?: TestControls | undefined;
  sideFooter?: ReactNode;
}

export function AutomationBuilder(props: BuilderProps) {
  const { controller, options, readOnly = false, frozen, banner, onDismissBanner, test, sideFooter } = props;
  const { t } = useTranslation();
  const { draft, issues, selected, select, setName } = controller;
  const { names } = options;
  const side = (
    <>
      <AutomationStepPanel controller={controller} options={options} readOnly={readOnly} />
      {sideFooter}
    </>
  );
  return (
    <BuilderPanes side={side} inert={frozen}>
      <input
        className="builder__name"
        aria-label={t("Automation name")}
        aria-invalid={issues.has("name")}
        placeholder={suggestedAutomationName(draft)}
        maxLength={AUTOMATION_LIMITS.name}
        readOnly={readOnly}
        value={draft.name}
        onChange={(event) => setName(event.target.value)}
      />
      <FieldError>{issues.get("name")}</FieldError>
      <p className="builder__sentence">
        <AutomationSentence parts={ruleSentence(draft, names)} selected={selected} onSelectStep={select} />
      </p>
      {banner && (
        <div ref={bringIntoView} className="builder__banner">
          <FormAlert variant="error" message={banner} onDismiss={onDismissBanner} />
        </div>
      )}
      <AutomationFlow controller={controller} names={names} readOnly={readOnly} />
      <AutomationPreview draft={draft} names={names} test={test} />
    </BuilderPanes>
  );
}
