import { useEffect } from "react";

/** Calls `prepare` with the route of each link that is hovered or focused, so that its page can load ahead. */
export function usePointedLinks(prepare: (route: string) => void): void {
  useEffect(() => {
    function tell({ target }: Event) {
      const address = target instanceof Element && target.closest('a[href^="#/"]')?.getAttribute("href");
      if (address) {
        prepare(address.slice(1));
      }
    }
    const listening = new AbortController();
    document.addEventListener("pointerover", tell, { signal: listening.signal });
    document.addEventListener("focusin", tell, { signal: listening.signal });
    return () => listening.abort();
  }, [prepare]);
}
