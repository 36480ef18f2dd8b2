import "./switch.css";

interface SettingsSwitchProps {
  checked: boolean;
  onToggle: () => void;
  ariaLabel: string;
  disabled?: boolean;
  title?: string;
  /** The id of the element that it shows and hides. */
  controls?: string | undefined;
}

export function SettingsSwitch({ checked, onToggle, ariaLabel, disabled, title, controls }: SettingsSwitchProps) {
  return (
    <button
      type="button"
      className="ui-switch"
      role="switch"
      aria-checked={checked}
      aria-label={ariaLabel}
      aria-controls={controls}
      title={title}
      disabled={disabled}
      onClick={() => onToggle()}
    />
  );
}
