import type { CloudDriveFile } from "@shared/integrations/cloud-drives";
import type { MouseEvent } from "react";
import { useTranslation } from "../../../base/i18n";
import { Button } from "../../../kit/button";
import { classNames } from "../../../kit/class-names";
import { Checkbox } from "../../../kit/fields/checkbox";
import { RdIcon } from "../../../kit/rd-icon";
import { isCloudFolderItem } from "../providers";
import type { CloudPickerModel } from "./use-model";
import "./file-rows.css";

export function CloudPickerFileRows({ model }: { model: CloudPickerModel }) {
  const { t } = useTranslation();
  const rank = (file: CloudDriveFile) => (isCloudFolderItem(model.provider, file) ? 0 : 1);
  return (
    <ul className="cloud-files" aria-label={t("Files")}>
      {model.filesState.files
        .toSorted((one, other) => rank(one) - rank(other))
        .map((file) => (
          <CloudPickerFileRow key={file.externalId} file={file} model={model} />
        ))}
    </ul>
  );
}

function CloudPickerFileRow({ file, model }: { file: CloudDriveFile; model: CloudPickerModel }) {
  const { t } = useTranslation();
  const { provider, selection, isLinking } = model;
  const { externalId, name } = file;
  const isFolder = isCloudFolderItem(provider, file);
  const isLinked = !isFolder && model.isLinked(file);
  const isSelectable = !isFolder && !isLinked;
  const isSelected = isSelectable && selection.isSelected(externalId);
  const state = isSelected ? t("Selected") : t("Select");

  function openOrSelect(click: MouseEvent) {
    const isOnCheckbox = click.target instanceof Element && click.target.closest("label") !== null;
    if (isLinking || isLinked || isOnCheckbox) {
      return;
    }
    isFolder ? model.openFolder(file) : selection.handlePointerSelect(externalId, click);
  }

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: keyboard users have the checkbox and the button
    <li
      className={classNames("cloud-file", isSelected && "is-selected", isLinked && "is-linked")}
      onClick={openOrSelect}
    >
      <span>
        {isSelectable && (
          <Checkbox
            aria-label={t("Select {{name}}", { name })}
            checked={isSelected}
            disabled={isLinking}
            onChange={() => selection.handleCheckboxToggle(externalId)}
          />
        )}
      </span>
      {isFolder ? <RdIcon name="folder" /> : <provider.Icon size={18} />}
      <div>
        <p className="clip" title={name}>
          {name}
        </p>
        <p className="clip cloud-file__meta">{isFolder ? t("Folder") : file.mimeType}</p>
      </div>
      {isFolder ? (
        // The row handles the click.
        <Button variant="ghost" size="sm" aria-label={t("Open {{name}}", { name })} disabled={isLinking}>
          {t("Open")}
          <RdIcon name="arrowright" size="sm" />
        </Button>
      ) : (
        <span className="cloud-file__meta">{isLinked ? t("Already in files") : state}</span>
      )}
    </li>
  );
}
