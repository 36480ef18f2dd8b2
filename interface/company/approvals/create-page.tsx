import { type ApprovalSubjectKind, approvalSubjectKindSchema } from "@shared/company/approvals";
import { msg } from "@shared/i18n/msg";
import { useNavigate, useSearchParams } from "react-router";
import { useAuth } from "../../auth/auth-context";
import { useTranslation } from "../../base/i18n";
import { inSentence } from "../../base/in-sentence";
import { approvalRequestHref } from "../../core/company/links";
import { Button } from "../../kit/button";
import { useGuardedLinks, useRegisterUnsavedChanges } from "../../kit/dialog/unsaved-changes";
import { FormAlert } from "../../kit/fields/form-alert";
import { FormField } from "../../kit/fields/form-field";
import { useForm } from "../../kit/fields/use-form";
import { AppSelect } from "../../kit/menus/app-select";
import { DetailHeader } from "../../kit/page/detail-header";
import { PageShell } from "../../kit/page/page-shell";
import { ErrorState } from "../../kit/states/error-state";
import { useCompanyMemberDirectory } from "../directory";
import { approvalSubjectKindLabel, companySectionTrail } from "../labels";
import { useActiveCompany } from "../use-company";
import { ApprovalFields, toApprovalFormErrors } from "./fields";
import type { ApprovalDraft } from "./rules";
import { createApproval } from "./store";
import { useApprovalSubjectOptions } from "./subject-options";
import "../../kit/form-dialog/form-dialog.css";
import "./create-page.css";

interface NewRequest extends ApprovalDraft {
  kind: ApprovalSubjectKind;
  subjectId: string;
  /** The kind of `subjectId`. While another kind is selected, the choice is kept but hidden. */
  pickedKind: ApprovalSubjectKind;
}

function readApprovalCreatePrefill(query: URLSearchParams): NewRequest {
  const named = approvalSubjectKindSchema.safeParse(query.get("subjectKind")).data;
  const kind = named ?? "project";
  const subjectId = (named && query.get("subjectId")) ?? "";
  return { kind, pickedKind: kind, subjectId, title: "", description: "", approverUserIds: [] };
}

const shownSubjectId = ({ kind, pickedKind, subjectId }: NewRequest) => (kind === pickedKind ? subjectId : "");

function findMissingHint(values: NewRequest): string | null {
  if (values.title.trim() === "") {
    return msg("Add a title and select at least one approver to submit.");
  }
  if (values.approverUserIds.length === 0) {
    return msg("Select at least one approver to submit.");
  }
  return shownSubjectId(values) === "" ? msg("Select a subject to submit.") : null;
}

export function CompanyApprovalCreatePage() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const [query] = useSearchParams();
  const { user } = useAuth();
  const { rootTeamId } = useActiveCompany();
  const directory = useCompanyMemberDirectory(rootTeamId);
  const form = useForm({
    initial: readApprovalCreatePrefill(query),
    submit: ({ kind, subjectId, title, description, approverUserIds }) =>
      createApproval(rootTeamId, {
        subjectKind: kind,
        subjectId,
        title: title.trim(),
        description: description.trim() || null,
        approverUserIds: [...approverUserIds],
      }),
    placeErrors: toApprovalFormErrors,
    written: ["title", "description"],
    onDone: ({ id }) => void navigate(approvalRequestHref(rootTeamId, id), { replace: true }),
  });
  const { values, isDirty } = form;
  useRegisterUnsavedChanges(isDirty);
  useGuardedLinks(isDirty);
  const hint = findMissingHint(values);
  const trail = companySectionTrail(rootTeamId, "approvals");

  const header = (
    <DetailHeader
      {...trail}
      current={t("New request")}
      backShortcut={(values.title + values.description).trim() === ""}
      actions={
        <Button variant="ghost" onClick={() => void navigate(trail.backTo)}>
          {t("Cancel")}
        </Button>
      }
    />
  );
  return (
    <PageShell tier="focused" header={header}>
      <form className="approval-form" onSubmit={form.dialog.onSubmit}>
        <FormAlert variant="error" message={form.error} onDismiss={form.dismissError} />
        <FormField label={t("Needs approval")}>
          <AppSelect
            aria-label={t("Subject type")}
            value={values.kind}
            options={approvalSubjectKindSchema.options.map((value) => ({
              value,
              label: approvalSubjectKindLabel(value),
            }))}
            onChange={(kind) => form.set({ kind: approvalSubjectKindSchema.parse(kind) })}
          />
        </FormField>
        <SubjectField
          kind={values.kind}
          value={shownSubjectId(values)}
          error={form.errors.subjectId}
          onChange={(subjectId) => form.set({ subjectId, pickedKind: values.kind })}
        />
        <ApprovalFields
          draft={values}
          errors={form.errors}
          onChange={form.set}
          isSaving={form.isSaving}
          directory={directory}
          requesterUserId={user?.id}
        />
        <footer>
          {hint && <span className="form-dialog__hint">{t(hint)}</span>}
          <Button type="submit" variant="primary" disabled={hint !== null} loading={form.isSaving}>
            {t("Submit request")}
          </Button>
        </footer>
      </form>
    </PageShell>
  );
}

interface SubjectFieldProps {
  kind: ApprovalSubjectKind;
  value: string;
  error: string | undefined;
  onChange: (subjectId: string) => void;
}

function SubjectField({ kind, error, ...select }: SubjectFieldProps) {
  const { t } = useTranslation();
  const { groups, isLoading, error: loadError, refresh } = useApprovalSubjectOptions(kind);
  const label = approvalSubjectKindLabel(kind);
  const words = { kind: inSentence(label) };
  const isNone = groups.length === 0 && !loadError;
  const placeholder = isNone ? t("No {{kind}}s in this company yet", words) : t("Select a {{kind}}", words);
  return (
    <>
      <FormField label={label} error={error}>
        <AppSelect
          {...select}
          searchable
          aria-label={t("Subject", { context: "request" })}
          groups={groups}
          placeholder={isLoading ? t("Loading…") : placeholder}
          disabled={groups.length === 0}
        />
      </FormField>
      {loadError && <ErrorState compact message={loadError} onRetry={() => refresh({ force: true })} />}
    </>
  );
}
