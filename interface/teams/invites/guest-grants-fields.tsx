import { msg } from "@shared/i18n/msg";
import type { GuestChannelAccess } from "@shared/teams/channels";
import type { TeamGuestGrants } from "@shared/teams/members";
import { useId, useMemo } from "react";
import { useTranslation } from "../../base/i18n";
import { FieldError } from "../../kit/fields/field-error";
import { RadioCards } from "../../kit/fields/radio-cards";
import { AppSelect } from "../../kit/menus/app-select";
import type { SelectOption } from "../../kit/menus/select-options";
import { RdIcon } from "../../kit/rd-icon";
import { ErrorState } from "../../kit/states/error-state";
import { useGuestGrantOptions } from "./guest-grants";
import { RemovableChip } from "./removable-chip";
import "./guest-grants-fields.css";

const GRANT_ROWS = [
  { list: "channelIds", icon: "hash", label: msg("Channels"), add: msg("Add channel"), none: msg("No channels yet") },
  { list: "projectIds", icon: "folder", label: msg("Projects"), add: msg("Add project"), none: msg("No projects yet") },
  { list: "taskIds", icon: "tasks", label: msg("Tasks"), add: msg("Add task"), none: msg("No tasks yet") },
] as const;

const ACCESS_OPTIONS = [
  { value: "view", icon: "eye", title: msg("View only"), description: msg("Read messages. Cannot post.") },
  {
    value: "comment",
    icon: "message",
    title: msg("Comment", { context: "permission" }),
    description: msg("Send messages and react."),
  },
  {
    value: "upload",
    icon: "clip",
    title: msg("Comment + upload"),
    description: msg("Messages plus file attachments."),
  },
] as const;

const ACCESS_SUMMARIES: Readonly<Record<GuestChannelAccess, string>> = {
  view: msg("Guest can read messages in the selected channels. Tasks and projects stay view-only."),
  comment: msg("Guest can send messages and react in the selected channels. Tasks and projects stay view-only."),
  upload: msg(
    "Guest can send messages, react, and upload files in the selected channels. Tasks and projects stay view-only.",
  ),
};

const PICKER_MIN_WIDTH = 280;

interface GuestGrantsFieldsProps {
  teamId: string;
  value: TeamGuestGrants;
  disabled: boolean;
  error: string | undefined;
  onChange: (value: TeamGuestGrants) => void;
}

export function GuestGrantsFields({ teamId, value, disabled, error, onChange }: GuestGrantsFieldsProps) {
  const { t } = useTranslation();
  const { options, hasLoaded, loadError, retry } = useGuestGrantOptions(teamId);
  return (
    <div className="guest-grants">
      <section>
        <h3>{t("Guest access")}</h3>
        <p className="ui-field__hint">{t("Choose what this guest can access.")}</p>
        <FieldError>{error}</FieldError>
        {loadError ? (
          <ErrorState compact message={loadError} onRetry={retry} />
        ) : (
          <div>
            {GRANT_ROWS.map((row) => (
              <GuestGrantResourceRow
                key={row.list}
                row={row}
                options={options[row.list]}
                hasLoaded={hasLoaded[row.list]}
                selectedIds={value[row.list]}
                disabled={disabled}
                onChange={(ids) => onChange({ ...value, [row.list]: ids })}
              />
            ))}
          </div>
        )}
      </section>
      <section>
        <h3>{t("Guest permissions")}</h3>
        <p className="ui-field__hint">{t("Choose what this guest can do in the spaces you've selected.")}</p>
        <RadioCards
          label={t("Guest permissions")}
          options={ACCESS_OPTIONS.map((option) => ({
            ...option,
            title: t(option.title, { context: "permission" }),
            description: t(option.description),
          }))}
          value={value.channelAccess}
          disabled={disabled}
          onChange={(channelAccess) => onChange({ ...value, channelAccess })}
        />
        <p className="guest-grants__summary ui-field__hint" role="status">
          <RdIcon name="message" size="sm" />
          {t(ACCESS_SUMMARIES[value.channelAccess])}
        </p>
      </section>
    </div>
  );
}

interface GuestGrantResourceRowProps {
  row: (typeof GRANT_ROWS)[number];
  options: readonly SelectOption[];
  hasLoaded: boolean;
  /** Ids without an option aren't shown, but they stay selected. */
  selectedIds: readonly string[];
  disabled: boolean;
  onChange: (ids: string[]) => void;
}

function GuestGrantResourceRow({
  row,
  options,
  hasLoaded,
  selectedIds,
  disabled,
  onChange,
}: GuestGrantResourceRowProps) {
  const { t } = useTranslation();
  const addId = useId();
  const label = t(row.label);
  const chips = selectedIds.flatMap((id) => options.find(({ value }) => value === id) ?? []);
  const offered = useMemo(() => options.filter(({ value }) => !selectedIds.includes(value)), [options, selectedIds]);
  function change(ids: string[]) {
    onChange(ids);
    // The focused chip or placeholder is about to disappear.
    queueMicrotask(() => document.getElementById(addId)?.focus());
  }
  const picker = {
    size: "sm",
    value: "",
    options: offered,
    menuMinWidth: PICKER_MIN_WIDTH,
    disabled: disabled || offered.length === 0,
    onChange: (id: string) => change([...selectedIds, id]),
  } as const;
  const plus = <RdIcon name="plus" size="sm" />;
  const emptyLabel = t(hasLoaded && offered.length === 0 ? row.none : row.add);
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset has a layout of its own
    <div className="guest-grants__row" role="group" aria-label={label}>
      <RdIcon name={row.icon} size="sm" />
      {chips.length > 0 ? (
        <ul className="removable-chips" aria-label={t("Selected {{label}}", { label })}>
          {chips.map((chip) => (
            <RemovableChip
              key={chip.value}
              label={chip.label}
              disabled={disabled}
              onRemove={() => change(selectedIds.filter((id) => id !== chip.value))}
            />
          ))}
        </ul>
      ) : (
        <AppSelect
          {...picker}
          className="guest-grants__placeholder"
          aria-label={emptyLabel}
          placeholder={emptyLabel}
          leading={offered.length > 0 && plus}
        />
      )}
      <span className="ui-field__hint">
        {chips.length === 1 ? t("1 selected") : t("{{count}} selected", { count: chips.length })}
      </span>
      <AppSelect
        {...picker}
        id={addId}
        aria-label={t("Add {{label}}", { label })}
        placeholder={t("Add")}
        leading={plus}
      />
    </div>
  );
}
