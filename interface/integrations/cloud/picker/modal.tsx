import { useState } from "react";
import { useTranslation } from "../../../base/i18n";
import { Button } from "../../../kit/button";
import { ModalShell } from "../../../kit/dialog/modal-shell";
import { RetainWhileClosing } from "../../../kit/dialog/retain-while-closing";
import { ErrorState } from "../../../kit/states/error-state";
import { EmbeddedSectionSkeleton } from "../../../kit/states/skeleton";
import { CloudPickerAccountBar, CloudPickerConnectPanel } from "./account";
import { CloudPickerConnectedView } from "./connected-view";
import { CloudPickerLinkProgressBar } from "./link-progress-bar";
import { type CloudPickerInputs, type CloudPickerModel, useCloudPickerModal } from "./use-model";
import { type HeldPagesState, NO_PAGES } from "./use-more-pages";
import {
  type CloudPickerAction,
  resolveCloudPickerConfirmLabel,
  resolveCloudPickerLinkingLabel,
  resolveCloudPickerSelectionHint,
} from "./wording";
import "./modal.css";

interface CloudPickerModalProps extends CloudPickerInputs {
  title?: string;
  action?: CloudPickerAction;
}

/**
 * Lets the user select files from a drive account of a team. While closed, it loads nothing and remembers its pages.
 */
export function CloudPickerModal(props: CloudPickerModalProps) {
  const heldPages = useState(NO_PAGES);
  return (
    <RetainWhileClosing live={props.open}>
      <OpenCloudPicker {...props} heldPages={heldPages} />
    </RetainWhileClosing>
  );
}

interface OpenCloudPickerProps extends CloudPickerModalProps {
  heldPages: HeldPagesState;
  onExited?: () => void;
}

function OpenCloudPicker({ title, action = "link", heldPages, onExited, ...inputs }: OpenCloudPickerProps) {
  const { t } = useTranslation();
  const model = useCloudPickerModal(inputs, heldPages);
  const { linkProgress, isLinking } = model;
  const { selectedCount } = model.selection;
  const footer = (
    <>
      <p className="cloud-picker__hint" aria-live="polite">
        {resolveCloudPickerSelectionHint(selectedCount, inputs.maxSelect)}
      </p>
      <Button variant="ghost" disabled={isLinking} onClick={inputs.onClose}>
        {t("Cancel")}
      </Button>
      <Button
        variant="primary"
        disabled={selectedCount === 0 || (inputs.maxSelect ?? 1) <= 0}
        loading={isLinking}
        loadingLabel={linkProgress ? resolveCloudPickerLinkingLabel(action, linkProgress) : undefined}
        onClick={model.handleLinkSelected}
      >
        {resolveCloudPickerConfirmLabel(action, selectedCount)}
      </Button>
    </>
  );
  return (
    <ModalShell
      wide
      open={inputs.open}
      title={title ?? t("Link from {{label}}", { label: model.provider.label })}
      modalClassName="cloud-picker"
      banner={
        model.phase === "files" && (
          <div className="cloud-picker__banner">
            {linkProgress && <CloudPickerLinkProgressBar progress={linkProgress} />}
          </div>
        )
      }
      footer={model.showFooter && footer}
      onClose={inputs.onClose}
      onExited={onExited}
    >
      <CloudPickerModalBody model={model} />
    </ModalShell>
  );
}

function CloudPickerModalBody({ model }: { model: CloudPickerModel }) {
  const { t } = useTranslation();
  const { account, phase } = model;
  if (phase === "loading") {
    return <EmbeddedSectionSkeleton />;
  }
  if (account.loadError) {
    return <ErrorState message={t("Could not load your connected accounts.")} onRetry={account.refresh} />;
  }
  return (
    <>
      {account.selected && <CloudPickerAccountBar model={model} />}
      {phase === "files" ? <CloudPickerConnectedView model={model} /> : <CloudPickerConnectPanel model={model} />}
    </>
  );
}
