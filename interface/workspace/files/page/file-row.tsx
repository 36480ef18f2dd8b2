import { formatFileSize } from "@shared/files/file-size";
import { type TeamFile, teamFileDriveLabel, teamFileSourceLabel } from "@shared/teams/files";
import type { MouseEvent } from "react";
import { useTranslation } from "../../../base/i18n";
import { Chip } from "../../../kit/chip";
import { classNames } from "../../../kit/class-names";
import { RelativeTime } from "../../../kit/dates/relative-time";
import type { ContextMenuItem } from "../../../kit/menus/context-menu-items";
import { RowMenu } from "../../../kit/menus/row-menu";
import { useRowContextMenu } from "../../../kit/menus/use-context-menu";
import { ListSelectionCheckbox } from "../../../kit/rows/list-selection-checkbox";
import { type BulkSelectionProps, readListSelectionModifiers } from "../../../kit/rows/selection";
import "../../../kit/rows/table-rows.css";
import "./file-row.css";

interface TeamFileRowProps extends BulkSelectionProps {
  file: TeamFile;
  menuItems: readonly ContextMenuItem[];
}

export function TeamFileRow({ file, menuItems, ...selection }: TeamFileRowProps) {
  const { t } = useTranslation();
  const { name } = file;
  const { onContextMenu, menu } = useRowContextMenu(menuItems);

  function selectWithModifier(event: MouseEvent) {
    const { multi, range } = readListSelectionModifiers(event);
    if (selection.bulkSelectionActive || multi || range) {
      selection.onBulkPointerSelect(event);
    }
  }

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: keyboard users have the checkbox
    <li
      className={classNames("team-file", "table-row", selection.bulkSelected && "is-selected")}
      onClick={selectWithModifier}
      onContextMenu={onContextMenu}
    >
      <ListSelectionCheckbox
        checked={selection.bulkSelected}
        ariaLabel={t("Select {{name}}", { name })}
        onToggle={selection.onBulkCheckboxToggle}
      />
      <span className="team-file__name clip" title={name}>
        {name}
      </span>
      <span className="team-file__facts">
        <span>
          <Chip>{teamFileDriveLabel(file) ?? t(teamFileSourceLabel(file.origin.source))}</Chip>
        </span>
        <span>{formatFileSize(file.sizeBytes)}</span>
        <RelativeTime iso={file.createdAt} />
        <span className="clip">{file.uploadedByDisplayName}</span>
      </span>
      <RowMenu items={menuItems} label={t("Actions for {{name}}", { name })} />
      {menu}
    </li>
  );
}
