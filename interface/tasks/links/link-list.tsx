import type { ReactNode } from "react";
import "./link-list.css";

/** The links of one section: each an `li` that holds an `RdRow`. */
export const LinkList = ({ label, children }: { label: string; children: ReactNode }) => (
  <ul className="link-list" aria-label={label}>
    {children}
  </ul>
);

/** Before a link's name: a provider's mark, or a small picture. */
export const LinkTile = ({ children }: { children: ReactNode }) => <span className="link-tile">{children}</span>;
