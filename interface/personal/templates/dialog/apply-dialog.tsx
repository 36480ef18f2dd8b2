import {
  createDefaultTemplateCustomization,
  mergeTemplatePayloadWithCustomization,
  type TemplateCustomization,
} from "@shared/productivity/template-apply";
import { buildTemplatePreviewSections, summarizeTemplateApply } from "@shared/productivity/template-preview";
import { useMemo, useState } from "react";
import { useTranslation } from "../../../base/i18n";
import { isReadOnlyScope, type TeamProductivityScope } from "../../../core/teams/productivity-scope";
import { Button } from "../../../kit/button";
import { Chip } from "../../../kit/chip";
import { ModalShell } from "../../../kit/dialog/modal-shell";
import { FormAlert } from "../../../kit/fields/form-alert";
import type { TemplateLibraryItem } from "../library/catalog";
import { formatTemplateApplySummary } from "./apply-summary";
import { TemplatePreviewBreakdown } from "./breakdown";
import { TemplateApplyForm, TemplateApplyTeamFields } from "./fields";
import "./apply-dialog.css";

interface TemplateApplyDialogProps {
  open: boolean;
  /** Only read when the dialog opens. For another opening, change the component's `key`. */
  item: TemplateLibraryItem;
  /** Any template is being applied, maybe from a dialog that was closed meanwhile. */
  applying: boolean;
  /** This template is being applied, so changes would be too late. */
  isSent: boolean;
  error: string | null;
  teamScope: TeamProductivityScope | null;
  onClose: () => void;
  onApply: (customization: TemplateCustomization) => void;
  onDismissError: () => void;
}

/** Shows what a template creates and lets the user change it. The caller applies it and closes the dialog. */
export function TemplateApplyDialog(props: TemplateApplyDialogProps) {
  const { open, item, applying, isSent, error, teamScope, onClose } = props;
  const { t } = useTranslation();
  const isReadOnly = isReadOnlyScope(teamScope);
  const [customization, setCustomization] = useState(
    (): TemplateCustomization => ({
      ...createDefaultTemplateCustomization(item.kind, item.payload, item),
      ...(teamScope && { visibility: "private", sharedWithUserIds: [], projectId: null }),
    }),
  );
  const [lacksTask, setLacksTask] = useState(false);
  const sections = useMemo(() => buildTemplatePreviewSections(item.kind, item.payload), [item]);
  const chosen = mergeTemplatePayloadWithCustomization(item.kind, item.payload, customization);
  const summary = summarizeTemplateApply(item.kind, chosen);
  const fields = {
    customization,
    onChange: (change: TemplateCustomization) => isSent || setCustomization((current) => ({ ...current, ...change })),
  };

  function validateAndApply() {
    const lacks = item.kind === "project" && item.payload.taskTemplates.length > 0 && summary.taskCount === 0;
    setLacksTask(lacks);
    if (!lacks && open) {
      props.onApply(customization);
    }
  }

  const saved = teamScope ? t("Team template") : t("Your template");
  return (
    <ModalShell
      wide
      open={open}
      title={item.title}
      modalClassName="template-apply"
      onClose={onClose}
      banner={
        <>
          <FormAlert variant="error" message={error} onDismiss={props.onDismissError} />
          <Chip>{item.source === "starter" ? t("Starter template") : saved}</Chip>
        </>
      }
      footer={
        <>
          <span className="form-dialog__hint" role="status">
            {t("Creates {{applySummary}}", { applySummary: formatTemplateApplySummary(summary) })}
          </span>
          <Button variant="ghost" disabled={applying} onClick={onClose}>
            {t("Cancel")}
          </Button>
          {!isReadOnly && (
            <Button variant="primary" loading={applying} loadingLabel={t("Creating…")} onClick={validateAndApply}>
              {t("Use template")}
            </Button>
          )}
        </>
      }
    >
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: keyboard users must be able to scroll it */}
      <section className="template-apply__panel" aria-label={t("What this adds")} tabIndex={0} data-skip-initial-focus>
        <h3>{t("What this adds")}</h3>
        <TemplatePreviewBreakdown sections={sections} hideItemCopy={sections.length === 1} />
      </section>
      {!isReadOnly && (
        <section className="template-apply__panel" aria-label={t("Customize before creating")}>
          <h3>{t("Customize before creating")}</h3>
          <TemplateApplyForm
            {...fields}
            content={item}
            taskSelectionError={lacksTask ? t("Select at least one task to include.") : null}
          />
          {teamScope && <TemplateApplyTeamFields {...fields} scope={teamScope} kind={item.kind} />}
        </section>
      )}
    </ModalShell>
  );
}
