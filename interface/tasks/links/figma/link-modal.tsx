/*
 * Shows a dialog that adds a Figma link, either by picking a file or by pasting an address. Both
 * ways end in the same add function, which hands the request to onAdd and returns the result to
 * the shared link field. The field in turn supplies the busy state, the banner and the failure
 * that the dialog renders. A failure that concerns the connection adds a footer button that closes
 * the dialog and leads to the settings.
 */
import { type CreateFigmaLinkRequest, FIGMA_HOSTS, type FigmaLink } from "@shared/productivity/task-links";
import { type ReactNode, useState } from "react";
import { useTranslation } from "../../../base/i18n";
import { LOADING_SHOW_DELAY_MS, useSmoothLoading } from "../../../base/use-smooth-loading";
import { useNavigateWithSettingsReturn } from "../../../core/settings/use-navigate-with-settings-return";
import {
  FIGMA_SETTINGS_HREF,
  figmaConnectionActionLabel,
  figmaInvalidLinkMessage,
  isFigmaConnectionError,
  isFigmaUrlFieldError,
  validateFigmaLinkInput,
} from "../../../integrations/figma/links";
import { reloadFigmaAccountsAfter } from "../../../integrations/figma/status";
import { Button } from "../../../kit/button";
import { ModalShell } from "../../../kit/dialog/modal-shell";
import { FormAlert } from "../../../kit/fields/form-alert";
import { LinkField } from "../../../kit/link-field/link-field";
import { type LinkAddResult, useLinkField } from "../../../kit/link-field/use-link-field";
import { Spinner } from "../../../kit/states/spinner";
import { FigmaPicker } from "./picker";
import "./link-modal.css";

interface FigmaLinkModalProps {
  open: boolean;
  links: readonly FigmaLink[];
  teamId: string | null;
  /** Never rejects. */
  onAdd: (body: CreateFigmaLinkRequest) => Promise<LinkAddResult>;
  onClose: () => void;
  onExited?: () => void;
}

/** Mount it anew for each opening. */
export function FigmaLinkModal({ open, links, teamId, onAdd, onClose, onExited }: FigmaLinkModalProps) {
  const { t } = useTranslation();
  const navigate = useNavigateWithSettingsReturn();
  // The mode and the picked name last as long as the mount. A dialog that stayed mounted would
  // open again in the mode it was left in.
  const [pasting, setPasting] = useState(false);
  const [pickedName, setPickedName] = useState("");

  // Both outcomes come back as a value, and nothing is thrown. After a failure the code goes to
  // reloadFigmaAccountsAfter before the field sees the result, so the account is already due for a
  // new request when the user clicks through to the settings.
  async function add(body: CreateFigmaLinkRequest): Promise<LinkAddResult> {
    const result = await onAdd(body);
    if (!result.ok) {
      reloadFigmaAccountsAfter(result.code, teamId);
    }
    return result;
  }

  const field = useLinkField({
    check: (value) => validateFigmaLinkInput(value, links),
    invalidHint: figmaInvalidLinkMessage(),
    add: (url) => add({ url }),
    isFieldError: isFigmaUrlFieldError,
    onAdded: onClose,
  });
  // While a picked file is being added, Cancel is disabled and the picker shows the progress.
  // While a pasted link is being added, Cancel stays usable and the submit button shows the
  // progress.
  const { busy, failure } = field;

  // Closes first, so that the dialog does not stay open over the settings page.
  function openSettings(href: string) {
    onClose();
    navigate(href);
  }

  return (
    <ModalShell
      open={open}
      title={t("Add a Figma link")}
      modalClassName="figma-link-modal"
      banner={field.banner && <FormAlert variant="error" message={field.banner} />}
      footer={
        <>
          {failure && isFigmaConnectionError(failure.code) && (
            <Button onClick={() => openSettings(FIGMA_SETTINGS_HREF)}>
              {figmaConnectionActionLabel(failure.code)}
            </Button>
          )}
          <Button variant="ghost" disabled={busy && !pasting} onClick={onClose}>
            {t("Cancel")}
          </Button>
          {pasting && (
            <Button
              type="submit"
              variant="primary"
              loading={busy}
              loadingLabel={t("Adding…")}
              disabled={!field.canSubmit}
            >
              {t("Add link")}
            </Button>
          )}
        </>
      }
      onSubmit={() => pasting && field.submit()}
      onClose={onClose}
      onExited={onExited}
    >
      {pasting ? (
        <LinkField autoFocus label={t("Figma link")} placeholder={`https://${FIGMA_HOSTS[0]}/design/…`} field={field} />
      ) : (
        <FigmaPickerBusy active={busy} fileName={pickedName}>
          <FigmaPicker
            teamId={teamId}
            links={links}
            disabled={busy || field.atLimit}
            onPick={({ fileKey, name }) => {
              // Stored before the pick starts, because the card that covers the picker shows this
              // name.
              setPickedName(name);
              // A picked file is sent by its key and needs no url check. It still runs through the
              // field, so busy and failure behave as they do for a pasted link.
              field.pick(() => add({ fileKey }));
            }}
            onOpenSettings={openSettings}
          />
        </FigmaPickerBusy>
      )}
      <Button
        variant="ghost"
        size="sm"
        className="figma-link-modal__mode"
        disabled={busy}
        onClick={() => {
          // Without this, the failure of one mode would still show in the banner and the footer
          // after the switch to the other.
          field.clearFeedback();
          setPasting(!pasting);
        }}
      >
        {pasting ? t("Pick from your Figma teams") : t("Paste a link instead")}
      </Button>
    </ModalShell>
  );
}

/**
 * Keeps the picker mounted beneath the card, so its selection and search survive an add that
 * fails. aria-busy follows active at once, while the dimming and the card wait for the show delay.
 * False becomes undefined for data-dimmed, because React would otherwise write the attribute with
 * the text "false".
 */
function FigmaPickerBusy({ active, fileName, children }: { active: boolean; fileName: string; children: ReactNode }) {
  const { t } = useTranslation();
  const shown = useSmoothLoading(active, { showDelay: LOADING_SHOW_DELAY_MS });
  return (
    <div className="figma-picker-busy">
      <div className="figma-picker" aria-busy={active} data-dimmed={shown || undefined}>
        {children}
      </div>
      {shown && (
        <div className="figma-picker-busy__card" role="status">
          <Spinner size="lg" />
          <b>{t("Adding link…")}</b>
          <span className="clip">{fileName}</span>
        </div>
      )}
    </div>
  );
}
