import type { SavedFilter } from "@shared/productivity/saved-filters";
import { useTranslation } from "../../../base/i18n";
import { Button } from "../../../kit/button";
import { RowMenu } from "../../../kit/menus/row-menu";
import { RdIcon } from "../../../kit/rd-icon";
import { OptionAction } from "../option-rows";

const PRESET_NAME_MAX_LENGTH = 80;

interface PresetRowProps {
  preset: SavedFilter;
  selected: boolean;
  onApply: () => void;
  onRequestDelete: () => void;
}

export function PresetRow({ preset: { name }, selected, onApply, onRequestDelete }: PresetRowProps) {
  const { t } = useTranslation();
  const remove = {
    id: "delete",
    label: t("Delete preset"),
    icon: <RdIcon name="trash" size="sm" />,
    destructive: true,
    onSelect: onRequestDelete,
  };
  return (
    <div className="tasks-filter__preset">
      <OptionAction icon="filter" aria-pressed={selected} onClick={onApply}>
        {name}
      </OptionAction>
      <RowMenu label={t("{{name}} options", { name })} items={[remove]} />
    </div>
  );
}

interface SavePresetRowProps {
  name: string;
  isSaving: boolean;
  onNameChange: (name: string) => void;
  onSave: () => void;
}

export function SavePresetRow({ name, isSaving, onNameChange, onSave }: SavePresetRowProps) {
  const { t } = useTranslation();
  return (
    <form
      className="tasks-filter__save"
      onSubmit={(event) => {
        event.preventDefault();
        onSave();
      }}
    >
      <input
        className="ui-input"
        placeholder={t("Name this filter")}
        aria-label={t("Preset name")}
        maxLength={PRESET_NAME_MAX_LENGTH}
        value={name}
        onChange={(event) => onNameChange(event.target.value)}
      />
      <Button type="submit" size="sm" disabled={isSaving || name.trim() === ""}>
        {t("Save preset")}
      </Button>
    </form>
  );
}
