import type { ReactNode } from "react";

interface OutsideLinkProps {
  /** Empty in a build that knows no such address: then only the words remain. */
  href: string;
  children: ReactNode;
}

/** Opens in the system's browser or mail program. */
export const OutsideLink = ({ href, children }: OutsideLinkProps) =>
  href ? (
    <a className="app-link" href={href} target="_blank" rel="noopener noreferrer">
      {children}
    </a>
  ) : (
    children
  );
