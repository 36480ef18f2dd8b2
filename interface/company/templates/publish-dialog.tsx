import type { Template } from "@shared/productivity/templates";
import { type KeyboardEvent, useState } from "react";
import { useAuth } from "../../auth/auth-context";
import { useTranslation } from "../../base/i18n";
import { templatesResource } from "../../core/personal/templates/store";
import { PERSONAL_SCOPES } from "../../core/teams/productivity-scope";
import { useResource } from "../../data/resource";
import { refuseInOtherAccount, watchAccount } from "../../data/write-queue";
import { Button } from "../../kit/button";
import { ButtonLink } from "../../kit/button-link";
import { ModalShell, type ModalShellProps } from "../../kit/dialog/modal-shell";
import { Checkbox } from "../../kit/fields/checkbox";
import { FormAlert } from "../../kit/fields/form-alert";
import { filterByQuery, shouldShowListSearch } from "../../kit/fields/list-search";
import { ListSearchField } from "../../kit/fields/list-search-field";
import { useForm } from "../../kit/fields/use-form";
import { moveFocusAmong } from "../../kit/menus/menu-keys";
import { RdIcon } from "../../kit/rd-icon";
import { EmptyState } from "../../kit/states/empty-state";
import { LoadingInline } from "../../kit/states/loading";
import { useToast } from "../../kit/toasts/toast-provider";
import { sortByText } from "../sort-by-text";
import { companyTemplates, publishTemplate } from "./store";
import "../../kit/menus/menu.css";
import "./publish-dialog.css";

function publishableTemplates(templates: readonly Template[], userId: string | undefined): Template[] {
  const own = templates.filter((template) => template.userId === userId && template.scope !== "company");
  return sortByText([...new Map(own.map((template) => [template.id, template])).values()], ({ title }) => title);
}

function usePublishableTemplates(rootTeamId: string) {
  const userId = useAuth().user?.id;
  const personal = useResource(templatesResource, PERSONAL_SCOPES.business, { forceOnMount: true });
  const root = useResource(companyTemplates, { rootTeamId, list: "root" }, { forceOnMount: true });
  return {
    templates: publishableTemplates([...personal.data, ...root.data], userId),
    isLoading: personal.isLoading || root.isLoading,
    error: personal.error ?? root.error,
  };
}

type PickedTemplate = Pick<Template, "id" | "title">;

const NO_TEMPLATE: PickedTemplate = { id: "", title: "" };

type PublishDialogProps = Pick<ModalShellProps, "open" | "onClose" | "onExited"> & { rootTeamId: string };

export function PublishCompanyTemplateDialog({ rootTeamId, ...dialog }: PublishDialogProps) {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { templates, isLoading, error } = usePublishableTemplates(rootTeamId);
  const form = useForm({
    open: dialog.open,
    initial: { template: NO_TEMPLATE, isStandard: true },
    async submit({ template, isStandard }) {
      const isSameAccount = watchAccount();
      const { title } = await publishTemplate(template, { isStandard, rootTeamId });
      refuseInOtherAccount(isSameAccount);
      toast.success(
        isStandard
          ? t("{{title}} is now a company standard", { title })
          : t("{{title}} published to the company", { title }),
      );
    },
    failureMessage: "Could not publish the template",
    onDone: () => dialog.onClose(),
  });
  const { template, isStandard } = form.values;
  const canSubmit = !error && templates.some(({ id }) => id === template.id);

  return (
    <ModalShell
      {...dialog}
      title={t("Publish a template")}
      banner={form.firstError && <FormAlert variant="error" message={form.firstError} onDismiss={form.dismissError} />}
      onSubmit={() => canSubmit && void form.submit()}
      footer={
        <>
          <Button onClick={dialog.onClose}>{t("Cancel")}</Button>
          <Button type="submit" variant="primary" disabled={!canSubmit} loading={form.isSaving}>
            {t("Publish")}
          </Button>
        </>
      }
    >
      {isLoading ? (
        <LoadingInline label={t("Loading your templates")} />
      ) : error ? (
        <FormAlert variant="error" message={error} />
      ) : templates.length === 0 ? (
        <EmptyState
          compact
          icon="grid"
          title={t("No templates to publish")}
          hint={t("Save a task, routine, or project as a template first.")}
          action={<ButtonLink to="/home/templates">{t("Open templates")}</ButtonLink>}
        />
      ) : (
        <div className="publish-template">
          <TemplatePicker
            templates={templates}
            selectedId={template.id}
            onSelect={(selected) => form.set({ template: selected })}
          />
          <Checkbox
            label={t("Make it a company standard")}
            checked={isStandard}
            onChange={({ target }) => form.set({ isStandard: target.checked })}
          />
        </div>
      )}
    </ModalShell>
  );
}

interface TemplatePickerProps {
  templates: readonly Template[];
  selectedId: string;
  onSelect: (template: PickedTemplate) => void;
}

function moveAmongOptions(event: KeyboardEvent<HTMLElement>) {
  if (moveFocusAmong([...event.currentTarget.querySelectorAll("button")], event.key)) {
    event.preventDefault();
  }
}

function TemplatePicker({ templates, selectedId, onSelect }: TemplatePickerProps) {
  const { t } = useTranslation();
  const [query, setQuery] = useState("");
  const isSearchable = shouldShowListSearch(templates.length);
  const shown = filterByQuery(templates, isSearchable ? query : "", ({ title }) => [title]);
  const tabStop = shown.find(({ id }) => id === selectedId) ?? shown[0];
  return (
    <>
      {isSearchable && (
        <ListSearchField
          size="sm"
          placeholder={t("Search templates")}
          aria-label={t("Search templates")}
          value={query}
          onChange={setQuery}
        />
      )}
      {tabStop ? (
        <div role="listbox" aria-label={t("Your templates")} onKeyDown={moveAmongOptions}>
          {shown.map(({ id, title }) => (
            <button
              key={id}
              type="button"
              role="option"
              className="ui-menu__item"
              tabIndex={id === tabStop.id ? 0 : -1}
              aria-selected={id === selectedId}
              onClick={() => onSelect({ id, title })}
            >
              <RdIcon name="grid" size="sm" />
              <span className="clip">{title}</span>
              <span className="end">{id === selectedId && <RdIcon name="check" size="sm" />}</span>
            </button>
          ))}
        </div>
      ) : (
        <EmptyState compact title={t("No templates match")} hint={t("Try a different name.")} />
      )}
    </>
  );
}
