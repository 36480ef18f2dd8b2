import { type ComponentType, lazy, useState } from "react";

/** A page that is fetched when it is first shown, or ahead of that. */
export interface LazyPage {
  preload(): void;
  /** What to render now. */
  current(): ComponentType;
}

export function lazyPage(load: () => Promise<{ default: ComponentType }>): LazyPage {
  let loaded: ComponentType | null = null;
  const fetchPage = async () => {
    const page = await load();
    loaded = page.default;
    return page;
  };
  const fetched = lazy(fetchPage);
  return {
    // A failure is left to the page itself, which asks again.
    preload: () => void fetchPage().catch(() => {}),
    current: () => loaded ?? fetched,
  };
}

/** One that is there already renders at once: React holds back whatever it had to wait for, however shortly. */
export function Page({ page }: { page: LazyPage }) {
  const [Shown] = useState(page.current);
  return <Shown />;
}
