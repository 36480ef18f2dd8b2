import { msg } from "@shared/i18n/msg";
import type { CaptureSource } from "@shared/ipc/host";
import { useState } from "react";
import { translateLabels, useTranslation } from "../../base/i18n";
import { LOADING_SHOW_DELAY_MS, useSmoothLoading } from "../../base/use-smooth-loading";
import { Button } from "../../kit/button";
import { ModalShell } from "../../kit/dialog/modal-shell";
import { SegmentedControl } from "../../kit/fields/segmented-control";
import { CompactEmptyRow } from "../../kit/states/empty-state";
import { Spinner } from "../../kit/states/spinner";
import type { ScreenShare } from "./use-screen-share";
import "./screen-share-picker.css";

type Tab = CaptureSource["type"];

const TAB_OPTIONS: readonly { value: Tab; label: string }[] = [
  { value: "screen", label: msg("Screens") },
  { value: "window", label: msg("Windows") },
];

const AT_OPENING: { chosenTab: Tab | null; selectedId: string | null } = { chosenTab: null, selectedId: null };

export function ScreenSharePicker({ share }: { share: ScreenShare }) {
  const { t } = useTranslation();
  const { pickerOpen, sources, startingShare, closePicker, startShare } = share;
  const [{ chosenTab, selectedId }, choose] = useState(AT_OPENING);
  const [wasOpen, setWasOpen] = useState(pickerOpen);
  if (wasOpen !== pickerOpen) {
    setWasOpen(pickerOpen);
    if (pickerOpen) {
      choose(AT_OPENING);
    }
  }
  const showSpinner = useSmoothLoading(pickerOpen && !sources, { showDelay: LOADING_SHOW_DELAY_MS });
  // On Wayland, the system's own dialog has already asked, and its answer is always listed as a window.
  const onlySource = sources?.length === 1 ? sources[0] : null;
  const tab = chosenTab ?? onlySource?.type ?? "screen";
  const shown = sources?.filter(({ type }) => type === tab);

  return (
    <ModalShell
      open={pickerOpen}
      wide
      title={t("Share your screen")}
      onClose={closePicker}
      footer={
        <>
          <Button onClick={closePicker}>{t("Cancel")}</Button>
          <Button
            variant="primary"
            disabled={selectedId === null}
            loading={startingShare}
            loadingLabel={t("Starting share…")}
            onClick={() => selectedId && startShare(selectedId)}
          >
            {t("Go Live")}
          </Button>
        </>
      }
    >
      <div className="share-picker">
        <p>{t("Pick what to share with everyone in this channel.")}</p>
        <SegmentedControl
          ariaLabel={t("Screen share source type")}
          options={translateLabels(TAB_OPTIONS, t)}
          value={tab}
          onChange={(next) => next !== tab && choose({ chosenTab: next, selectedId: null })}
        />
        <div className="share-picker__sources">
          {showSpinner && <Spinner size="sm" label={t("Loading sources")} />}
          {shown?.length === 0 && (
            <CompactEmptyRow title={tab === "screen" ? t("No screens available.") : t("No windows available.")} />
          )}
          {shown?.map(({ id, name, thumbnailDataUrl, appIconDataUrl }) => (
            <button
              key={id}
              type="button"
              className="share-source"
              aria-pressed={id === selectedId}
              onClick={() => choose({ chosenTab: tab, selectedId: id })}
              onDoubleClick={() => startShare(id)}
            >
              <img src={thumbnailDataUrl} alt="" draggable={false} />
              <span>
                {appIconDataUrl && <img src={appIconDataUrl} alt="" width={16} height={16} />}
                <span className="clip">{name}</span>
              </span>
            </button>
          ))}
        </div>
        <p aria-live="polite">
          {selectedId ? t("Ready to share the selected source.") : t("Select a screen or window to continue.")}
        </p>
      </div>
    </ModalShell>
  );
}
