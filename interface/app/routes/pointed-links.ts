import { useEffect } from "react";

/** Tells of every link of the window that is pointed at or focused, by the route it leads to. */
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
