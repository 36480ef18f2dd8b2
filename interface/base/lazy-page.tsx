import { type ComponentType, lazy, useState } from "react";

/** A page that is fetched when it is first shown, or ahead of that. */
export interface LazyPage {
  /** Answers whether it is there now. A failure is left to the page itself, which asks again. */
  preload(): Promise<boolean>;
  /** What to render now. */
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

/** One that is there already renders at once: React holds back whatever it had to wait for, however shortly. */
export function Page({ page }: { page: LazyPage }) {
  const [Shown] = useState(page.current);
  return <Shown />;
}
