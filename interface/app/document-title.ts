import { useEffect } from "react";

const PRODUCT_NAME = "Tarnivex";

/** Sets the window's title while the calling screen is shown. */
export function useRouteDocumentTitle(title: string): void {
  useEffect(() => {
    const previous = document.title;
    document.title = title && title !== PRODUCT_NAME ? `${title} · ${PRODUCT_NAME}` : PRODUCT_NAME;
    return () => {
      document.title = previous;
    };
  }, [title]);
}
