import type { CloudDriveFile } from "@shared/integrations/cloud-drives";
import { type MouseEvent, useRef } from "react";
import { useListSelection } from "../../../kit/rows/selection";
import { useToast } from "../../../kit/toasts/toast-provider";
import { formatCloudPickerSelectionCapMessage } from "./wording";

interface SelectionOptions {
  /** In the order in which they are listed. */
  selectable: readonly CloudDriveFile[];
  maxSelect: number | undefined;
  /** Whether files stay selected when another page is shown. */
  retainUnlistedIds: boolean;
}

export function useCloudPickerSelection({ selectable, maxSelect, retainUnlistedIds }: SelectionOptions) {
  const { toast } = useToast();
  const orderedIds = selectable.map(({ externalId }) => externalId);
  const selection = useListSelection({ orderedIds, maxSelect, retainUnlistedIds });
  const knownFiles = useRef(new Map<string, CloudDriveFile>());

  function change(id: string, isRange: boolean, apply: () => void) {
    if (maxSelect !== undefined && selection.selectedCount >= maxSelect && !selection.isSelected(id) && !isRange) {
      toast.error(formatCloudPickerSelectionCapMessage(maxSelect));
      return;
    }
    for (const file of selectable) {
      knownFiles.current.set(file.externalId, file);
    }
    apply();
  }

  return {
    selectedCount: selection.selectedCount,
    isSelected: selection.isSelected,
    clear: selection.clear,
    handlePointerSelect: (id: string, click: MouseEvent) =>
      change(id, click.shiftKey, () => selection.handlePointerSelect(id, click)),
    handleCheckboxToggle: (id: string) => change(id, false, () => selection.handleCheckboxToggle(id)),
    /** In the order in which they were selected, because pages have no common order. */
    selectedFiles: (): CloudDriveFile[] =>
      retainUnlistedIds
        ? selection.selectedArray.flatMap((id) => knownFiles.current.get(id) ?? [])
        : selectable.filter(({ externalId }) => selection.isSelected(externalId)),
  };
}
