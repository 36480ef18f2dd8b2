import type { ReactNode } from "react";

interface OutsideLinkProps {
  /** Empty in a build that knows no such address: then only the words remain. */
  href: string;
  /** Its name, where the words alone don't say where it leads. */
  label?: string;
  children: ReactNode;
}

/** Opens in the system's browser or mail program. */
export const OutsideLink = ({ href, label, children }: OutsideLinkProps) =>
  href ? (
    <a className="app-link" href={href} aria-label={label} target="_blank" rel="noopener noreferrer">
      {children}
    </a>
  ) : (
    children
  );
