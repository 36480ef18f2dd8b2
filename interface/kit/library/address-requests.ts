import { useEffect, useEffectEvent } from "react";
import { useSearchParams } from "react-router";
import { useAddressWriter, withParams } from "../../base/address-writer";
import { useLatest } from "../../base/use-latest";

/**
 * Handles an address such as "?create=1" once, by calling `onRequest` with its query. Then removes `param` and
 * `details` from the address, so that "Back" and a reload don't repeat the request.
 */
export function useAddressRequest(
  param: string,
  onRequest: (params: URLSearchParams) => void,
  details: readonly string[] = [],
): void {
  const [params] = useSearchParams();
  const write = useAddressWriter();
  const requested = params.get(param) === "1";
  const act = useEffectEvent(() => {
    write((address) => withParams(address.params, Object.fromEntries([param, ...details].map((name) => [name, null]))));
    onRequest(params);
  });
  useEffect(() => {
    if (requested) {
      act();
    }
  }, [requested]);
}

export const CREATE_PARAM = "create";

/** Opens a page's create form for an address with "create=1". */
export const useProductivityCreateFromUrl = (onOpen: () => void): void =>
  useAddressRequest(CREATE_PARAM, () => onOpen());

interface EditFromUrlOptions<Item extends { id: string }> {
  param: string;
  parseId: (params: URLSearchParams) => string | null;
  items: readonly Item[];
  isLoading: boolean;
  openEdit: (item: Item) => void;
  closeEdit: () => void;
  /** Turn it off for a page that handles such addresses itself. */
  enableDeepLink?: boolean;
}

/** Opens the edit form of the item named in the address, as soon as it is loaded. */
export function useProductivityEditFromUrl<Item extends { id: string }>(options: EditFromUrlOptions<Item>) {
  const { param, parseId, items, isLoading, closeEdit, enableDeepLink = true } = options;
  const [params] = useSearchParams();
  const write = useAddressWriter();
  const id = parseId(params);
  const named = enableDeepLink && !isLoading ? items.find((item) => item.id === id) : undefined;

  const strip = () => write((address) => withParams(address.params, { [param]: null }));
  const latest = useLatest({ strip, openEdit: options.openEdit });
  useEffect(() => {
    if (named) {
      latest.current.strip();
      latest.current.openEdit(named);
    }
  }, [named, latest]);

  return {
    closeEditWithUrl() {
      closeEdit();
      if (id) {
        strip();
      }
    },
  };
}
