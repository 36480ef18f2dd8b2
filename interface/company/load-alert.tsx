import { FormAlert } from "../kit/fields/form-alert";
import { useCompany } from "./use-company";
import type { useCompanyWork } from "./work/use-company-work";
import "./load-alert.css";

/** Says that figures are missing or incomplete. Dismissing it reloads them. */
export function CompanyLoadAlert({ work }: { work: ReturnType<typeof useCompanyWork> }) {
  const company = useCompany();
  return (
    <FormAlert
      variant="error"
      className="company-load-alert"
      message={company.error ?? work.error}
      onDismiss={() => {
        void company.refresh({ force: true });
        void work.refresh({ force: true });
      }}
    />
  );
}
