import { useTranslation } from "../../base/i18n";
import { Button } from "../button";
import { ButtonLink } from "../button-link";
import { PageHeader } from "../page/page-header";
import { PageShell } from "../page/page-shell";
import { RdIcon } from "../rd-icon";
import { EmptyState } from "./empty-state";

/** Shown for addresses that don't exist. */
export function NotFoundPage({ onSearch }: { onSearch?: (() => void) | undefined }) {
  const { t } = useTranslation();
  return (
    <PageShell tier="workspace" fullBleed header={<PageHeader title={t("Page not found")} />}>
      <EmptyState
        icon="help"
        title={t("This page doesn't exist")}
        hint={t("The link may be old, or the page was moved.")}
        action={
          <ButtonLink variant="primary" to="/home">
            {t("Go to Today")}
          </ButtonLink>
        }
        secondaryAction={
          onSearch && (
            <Button onClick={onSearch}>
              <RdIcon name="search" size="sm" />
              {t("Search")}
            </Button>
          )
        }
      />
    </PageShell>
  );
}
