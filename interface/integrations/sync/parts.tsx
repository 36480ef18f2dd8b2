import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { FormAlert } from "../../kit/fields/form-alert";
import { SettingsSetGroup } from "../../kit/settings-rows";
import { SettingsSkeletonRow } from "../../kit/settings-skeletons";
import { repeated } from "../../kit/states/skeleton";
import { IntegrationIconSkeleton } from "../kit/section";

/** An error with a "Try again" button. */
export function RetryAlert({ message, onRetry }: { message: string | null; onRetry?: () => unknown }) {
  const { t } = useTranslation();
  return (
    <FormAlert
      variant="error"
      message={message}
      action={
        onRetry && (
          <Button size="sm" onClick={() => onRetry()}>
            {t("Try again")}
          </Button>
        )
      }
    />
  );
}

export const SimpleRowsSkeleton = ({ rows = 4 }: { rows?: number }) => (
  <SettingsSetGroup>
    {repeated(rows, (index) => (
      <SettingsSkeletonRow key={index} titleWidth={index % 2 === 0 ? "40%" : "30%"} />
    ))}
  </SettingsSetGroup>
);

export const BindingsSkeleton = () =>
  repeated(3, (index) => (
    <SettingsSkeletonRow
      key={index}
      leading={<IntegrationIconSkeleton />}
      titleWidth={index === 0 ? "34%" : "28%"}
      metaWidth="52%"
      actionWidth={64}
    />
  ));
