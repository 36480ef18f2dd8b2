import { type ComponentType, lazy, memo, useState } from "react";

/** A page whose code is loaded when it is first shown, or earlier. */
export interface LazyPage {
  /** Resolves to whether the code is loaded. After an error, the page tries again when it is shown. */
  preload(): Promise<boolean>;
  /** The component to render now. */
  current(): ComponentType;
}

export function lazyPage(load: () => Promise<{ default: ComponentType }>): LazyPage {
  let loaded: ComponentType | null = null;
  let loading: ReturnType<typeof load> | null = null;
  const fetchPage = async () => {
    loading ??= load();
    const page = await loading.finally(() => {
      loading = null;
    });
    loaded = page.default;
    return page;
  };
  const fetched = lazy(fetchPage);
  return {
    preload: async () =>
      loaded !== null ||
      fetchPage().then(
        () => true,
        () => false,
      ),
    current: () => loaded ?? fetched,
  };
}

/**
 * Renders a loaded page without suspending, because React would delay it. Memoized, so that a change in the window around
 * it doesn't redraw the page.
 */
export const Page = memo(function Page({ page }: { page: LazyPage }) {
  const [Shown] = useState(page.current);
  return <Shown />;
});
