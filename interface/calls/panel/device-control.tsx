import { type ReactNode, useEffect, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { MenuItem, MenuSeparator } from "../../kit/menus/menu-item";
import { RdMenuPanel } from "../../kit/menus/rd-menu-panel";
import { useRdMenu } from "../../kit/menus/use-rd-menu";
import { CompactEmptyRow } from "../../kit/states/empty-state";
import { PttKeyCapture } from "../preferences/ptt-key-capture";
import { INPUT_MODE_OPTIONS, useVoiceInputModePref, writePushToTalkKey } from "../preferences/store";
import { VoiceControlButton, type VoiceControlButtonProps } from "../session/control-button";
import { listMediaDevices } from "../session/devices";

/** The computer's microphones and speakers. They have no names until the microphone has been used once. */
export function useVoiceDevices() {
  const [devices, setDevices] = useState<readonly MediaDeviceInfo[]>([]);
  const [refreshDevices] = useState(() => () => void listMediaDevices().then(setDevices));
  useEffect(() => {
    refreshDevices();
    navigator.mediaDevices?.addEventListener("devicechange", refreshDevices);
    return () => navigator.mediaDevices?.removeEventListener("devicechange", refreshDevices);
  }, [refreshDevices]);
  return {
    inputs: devices.filter(({ kind }) => kind === "audioinput"),
    outputs: devices.filter(({ kind }) => kind === "audiooutput"),
    refreshDevices,
  };
}

interface SplitControlProps extends VoiceControlButtonProps {
  menuLabel: string;
  menuHeader?: ReactNode;
  devices: readonly MediaDeviceInfo[];
  /** Null selects the first device. */
  selectedDeviceId: string | null;
  onSelectDevice: (deviceId: string) => void;
  onOpenMenu: () => void;
}

/** A button with a device menu. */
export function VoiceDeviceSplitControl({
  menuLabel,
  menuHeader,
  devices,
  selectedDeviceId,
  onSelectDevice,
  onOpenMenu,
  ...button
}: SplitControlProps) {
  const { t } = useTranslation();
  const menu = useRdMenu();
  const resolveDeviceLabel = ({ label, kind }: MediaDeviceInfo, n: number) =>
    label.trim() || (kind === "audioinput" ? t("Microphone {{n}}", { n }) : t("Speaker {{n}}", { n }));
  return (
    <div ref={menu.rootRef} className="call-split">
      <VoiceControlButton {...button} />
      <VoiceControlButton
        {...menu.triggerProps}
        label={menuLabel}
        glyph="up"
        onClick={() => {
          onOpenMenu();
          menu.toggle();
        }}
      />
      <RdMenuPanel menu={menu} label={menuLabel} className="call-split__menu theme-dark">
        {menuHeader}
        {devices.length === 0 && <CompactEmptyRow title={t("No devices found")} />}
        {devices.map((device, index) => (
          <MenuItem
            key={device.deviceId}
            role="menuitemradio"
            checked={selectedDeviceId ? device.deviceId === selectedDeviceId : index === 0}
            onClick={menu.closeAnd(() => onSelectDevice(device.deviceId))}
          >
            {resolveDeviceLabel(device, index + 1)}
          </MenuItem>
        ))}
      </RdMenuPanel>
    </div>
  );
}

export function MicModeMenu() {
  const { t } = useTranslation();
  const { inputMode, pttKey, setInputMode } = useVoiceInputModePref();
  return (
    <>
      <div className="ui-menu__head">{t("Input mode")}</div>
      {INPUT_MODE_OPTIONS.map(({ value, label }) => (
        <MenuItem key={value} role="menuitemradio" checked={value === inputMode} onClick={() => setInputMode(value)}>
          {t(label)}
        </MenuItem>
      ))}
      {inputMode === "ptt" && (
        <div className="call-split__key">
          {t("Push-to-talk key")}
          <PttKeyCapture inMenu pttKey={pttKey} onChange={writePushToTalkKey} />
        </div>
      )}
      <MenuSeparator />
      <div className="ui-menu__head">{t("Microphone")}</div>
    </>
  );
}
