import "./switch.css";

interface SettingsSwitchProps {
  checked: boolean;
  onToggle: () => void;
  ariaLabel: string;
  disabled?: boolean;
}

export const SettingsSwitch = ({ checked, onToggle, ariaLabel, disabled }: SettingsSwitchProps) => (
  <button
    type="button"
    className="ui-switch"
    role="switch"
    aria-checked={checked}
    aria-label={ariaLabel}
    disabled={disabled}
    onClick={() => onToggle()}
  />
);
