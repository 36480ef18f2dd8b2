import { useMemo, useState } from "react";
import { isReadOnlyScope, type ProductivityScope } from "../../core/teams/productivity-scope";
import { useProductivityCreateFromUrl, useProductivityEditFromUrl } from "../../kit/library/address-requests";

/** The dialog for creating or editing an item. */
export interface ItemDialog<Item> {
  open: boolean;
  /** The user can't create or edit anything here, so the dialog never opens. */
  isReadOnly: boolean;
  /** Null for a new item. Kept while the dialog fades out. */
  item: Item | null;
  openCreate: () => void;
  openEdit: (item: Item) => void;
  close: () => void;
}

export function useItemDialog<Item>(scope: ProductivityScope | null = null): ItemDialog<Item> {
  const isReadOnly = isReadOnlyScope(scope);
  const [state, setState] = useState<Pick<ItemDialog<Item>, "open" | "item">>({ open: false, item: null });
  const controls = useMemo(() => {
    // Ignore a link while the dialog is open, so that the form doesn't change to another item.
    const openFor = (item: Item | null) =>
      setState((current) => (current.open || isReadOnly ? current : { open: true, item }));
    return {
      openCreate: () => openFor(null),
      openEdit: openFor,
      close: () => setState((current) => ({ ...current, open: false })),
    };
  }, [isReadOnly]);
  return { ...state, ...controls, isReadOnly };
}

interface ItemLinks<Item> {
  /** The address parameter that contains an item's id. */
  param: string;
  items: readonly Item[];
  isLoading: boolean;
  /** False if the parameter only selects the item. */
  opensEdit: boolean;
}

/**
 * Opens the dialog for matching addresses. Returns the function that closes it, which also removes the item from the
 * address.
 */
export function useItemDialogLinks<Item extends { id: string }>(
  dialog: ItemDialog<Item>,
  { opensEdit, ...list }: ItemLinks<Item>,
): () => void {
  useProductivityCreateFromUrl(dialog.openCreate);
  const { closeEditWithUrl } = useProductivityEditFromUrl({
    ...list,
    parseId: (params) => params.get(list.param),
    openEdit: dialog.openEdit,
    closeEdit: dialog.close,
    enableDeepLink: opensEdit,
  });
  return dialog.item ? closeEditWithUrl : dialog.close;
}
