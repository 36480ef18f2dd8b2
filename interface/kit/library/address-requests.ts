import { useEffect } from "react";
import { useSearchParams } from "react-router";
import { useLatest } from "../../app/use-latest";

const PRODUCTIVITY_CREATE_PARAM = "create";

export const isProductivityCreateRequested = (params: URLSearchParams): boolean =>
  params.get(PRODUCTIVITY_CREATE_PARAM) === "1";

export function stripEntityIdParam(params: URLSearchParams, param: string): URLSearchParams {
  const rest = new URLSearchParams(params);
  rest.delete(param);
  return rest;
}

export const stripProductivityCreateParam = (params: URLSearchParams): URLSearchParams =>
  stripEntityIdParam(params, PRODUCTIVITY_CREATE_PARAM);

/** Opens a page's create form for an address with "create=1". "Back" doesn't open it again. */
export function useProductivityCreateFromUrl(onOpen: () => void): void {
  const [params, setParams] = useSearchParams();
  const requested = isProductivityCreateRequested(params);
  const latest = useLatest({ onOpen, setParams });
  useEffect(() => {
    if (requested) {
      latest.current.setParams(stripProductivityCreateParam, { replace: true });
      latest.current.onOpen();
    }
  }, [requested, latest]);
}

interface EditFromUrlOptions<Item extends { id: string }> {
  param: string;
  parseId: (params: URLSearchParams) => string | null;
  items: readonly Item[];
  isLoading: boolean;
  openEdit: (item: Item) => void;
  closeEdit: () => void;
  /** Off for a page that opens what the address names by itself. */
  enableDeepLink?: boolean;
}

/** Opens the edit form of the thing that the address names, as soon as it is loaded. */
export function useProductivityEditFromUrl<Item extends { id: string }>(options: EditFromUrlOptions<Item>) {
  const { param, parseId, items, isLoading, closeEdit, enableDeepLink = true } = options;
  const [params, setParams] = useSearchParams();
  const id = parseId(params);
  const named = enableDeepLink && !isLoading ? items.find((item) => item.id === id) : undefined;

  const strip = () => setParams((current) => stripEntityIdParam(current, param), { replace: true });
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
