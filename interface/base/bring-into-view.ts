/** Scrolls no further than it takes. As a `ref`, it shows an element as it appears. */
export const bringIntoView = (element: Element | null | undefined): void =>
  void element?.scrollIntoView?.({ block: "nearest" });
