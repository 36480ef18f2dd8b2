/** Scrolls as little as possible. Can be used as a `ref`, to show an element when it is mounted. */
export const bringIntoView = (element: Element | null | undefined): void =>
  void element?.scrollIntoView?.({ block: "nearest" });
