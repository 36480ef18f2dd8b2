import type { ReactNode } from "react";
import "./link-list.css";

/** The links of a section. Each child is an `li` with an `RdRow`. */
export const LinkList = ({ label, children }: { label: string; children: ReactNode }) => (
  <ul className="link-list" aria-label={label}>
    {children}
  </ul>
);

/** Shown before a link's name: a provider's logo or a small picture. */
export const LinkTile = ({ children }: { children: ReactNode }) => <span className="link-tile">{children}</span>;
