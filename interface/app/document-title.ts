import { useEffect } from "react";

const PRODUCT_NAME = "Tarnivex";

/** Sets the window's title while the calling screen is shown. */
export function useRouteDocumentTitle(title: string): void {
  useEffect(() => {
    const previous = document.title;
    return () => {
      document.title = previous;
    };
  }, []);
  // Separately, because every change of the title takes a message to another process.
  useEffect(() => {
    document.title = title && title !== PRODUCT_NAME ? `${title} · ${PRODUCT_NAME}` : PRODUCT_NAME;
  }, [title]);
}
