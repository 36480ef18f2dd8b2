import { useTranslation } from "../../base/i18n";
import { Chip } from "../../kit/chip";
import { classNames } from "../../kit/class-names";
import { SettingsSwitch } from "../../kit/fields/switch";
import type { ContextMenuItem } from "../../kit/menus/context-menu-items";
import { RowMenu } from "../../kit/menus/row-menu";
import { RdIcon } from "../../kit/rd-icon";
import { IntegrationRow } from "../kit/rows";
import { conflictCountLabel } from "../summaries";
import { summarizeBinding, syncNeedsAction, syncStatusLine } from "./rules";
import type { SyncBinding, SyncTool } from "./tool";
import type { BindingActions } from "./use-binding-actions";

interface BindingRowProps {
  tool: SyncTool;
  binding: SyncBinding;
  canManage: boolean;
  /** Whether the user can start a sync. */
  canRun: boolean;
  actions: BindingActions;
  onEdit: (binding: SyncBinding) => void;
  onOpenConflicts: (binding: SyncBinding) => void;
  onRemove: (binding: SyncBinding) => void;
}

export function BindingRow(props: BindingRowProps) {
  const { tool, binding, canManage, canRun, actions, onEdit, onOpenConflicts, onRemove } = props;
  const { t } = useTranslation();
  const { id, name, syncEnabled, conflictCount } = binding;
  const busy = actions.isBusy(id);
  const error = actions.errorOf(id);
  const hasConflicts = conflictCount > 0;
  const items: ContextMenuItem[] = [
    {
      id: "sync",
      label: t("Sync now"),
      icon: <RdIcon name="retry" size="sm" />,
      disabled: !canRun || !syncEnabled,
      onSelect: () => actions.syncNow(binding),
    },
    ...(canManage
      ? [
          {
            id: "edit",
            label: t("Edit mapping and rules"),
            icon: <RdIcon name="sliders" size="sm" />,
            onSelect: () => onEdit(binding),
          },
        ]
      : []),
    ...(hasConflicts
      ? [
          {
            id: "conflicts",
            label: t("Resolve conflicts"),
            icon: <RdIcon name="info" size="sm" />,
            onSelect: () => onOpenConflicts(binding),
          },
        ]
      : []),
    ...(canManage
      ? [
          { id: "sep", separator: true } as const,
          {
            id: "remove",
            label: t(tool.texts.remove),
            icon: <RdIcon name="trash" size="sm" />,
            destructive: true,
            onSelect: () => onRemove(binding),
          },
        ]
      : []),
  ];
  return (
    <IntegrationRow
      icon={<tool.Icon />}
      title={name}
      meta={summarizeBinding(binding)}
      error={error}
      end={
        <>
          {hasConflicts && (
            <Chip
              as="button"
              variant="status"
              tone="warning"
              aria-label={t("Resolve conflicts for {{name}}", { name })}
              onClick={() => onOpenConflicts(binding)}
            >
              {conflictCountLabel(conflictCount)}
            </Chip>
          )}
          <SettingsSwitch
            ariaLabel={t("Sync {{name}}", { name })}
            title={syncEnabled ? t("Sync is on") : t("Sync is off")}
            checked={syncEnabled}
            disabled={!canManage || busy}
            onToggle={() => actions.toggleSync(binding)}
          />
          <RowMenu namesRow label={t("Actions for {{name}}", { name })} items={items} disabled={busy} />
        </>
      }
    >
      {!error && (
        <p className={classNames(syncNeedsAction(binding) && "service-row__error")}>{syncStatusLine(binding)}</p>
      )}
    </IntegrationRow>
  );
}
