import { useMemo, useState } from "react";
import { useProductivityCreateFromUrl, useProductivityEditFromUrl } from "../../kit";

/** One dialog creates an item and edits one. */
export interface ItemDialog<Item> {
  open: boolean;
  /** Null for a new one. It stays while the dialog fades. */
  item: Item | null;
  openCreate: () => void;
  openEdit: (item: Item) => void;
  close: () => void;
}

export function useItemDialog<Item>(): ItemDialog<Item> {
  const [state, setState] = useState<Pick<ItemDialog<Item>, "open" | "item">>({ open: false, item: null });
  const controls = useMemo(() => {
    // A link that arrives over an open form must not turn it into another item's.
    const openFor = (item: Item | null) => setState((current) => (current.open ? current : { open: true, item }));
    return {
      openCreate: () => openFor(null),
      openEdit: openFor,
      close: () => setState((current) => ({ ...current, open: false })),
    };
  }, []);
  return { ...state, ...controls };
}

interface ItemLinks<Item> {
  /** The address's parameter that names an item. */
  param: string;
  items: readonly Item[];
  isLoading: boolean;
  /** Off where the parameter selects the item instead. */
  opensEdit: boolean;
}

/** Lets the address open the dialog. Returns its cancel, which for an edit also takes the item out of the address. */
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
