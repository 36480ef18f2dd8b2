import { useTranslation } from "../../../base/i18n";
import { LOADING_SHOW_DELAY_MS } from "../../../base/use-smooth-loading";
import { AsyncContent } from "../../../kit/states/async-content";
import { RetryAlert, SimpleRowsSkeleton } from "../parts";
import type { SyncTexts } from "../texts";
import type { MappingEditing } from "../use-mapping-draft";

interface MappingEditorProps {
  texts: SyncTexts;
  mapping: MappingEditing;
  disabled?: boolean;
}

/** Shows the editor of the current tool, once its source is loaded. */
export function MappingEditor({ texts, mapping, disabled = false }: MappingEditorProps) {
  const { t } = useTranslation();
  return (
    <>
      <RetryAlert message={mapping.loadError} onRetry={mapping.retry} />
      <AsyncContent
        loading={mapping.isLoading}
        label={t(texts.loadingMapping)}
        showDelay={LOADING_SHOW_DELAY_MS}
        fallback={<SimpleRowsSkeleton rows={5} />}
      >
        {mapping.draft?.render({ errors: mapping.errors, disabled, onChange: mapping.change })}
      </AsyncContent>
    </>
  );
}
