import type { ReactNode } from "react";
import { classNames } from "../class-names";
import { PageShell } from "../page/page-shell";

interface PersonalPageShellProps {
  /** Inside a team's page, which has a frame of its own. */
  embedded?: boolean;
  pageModifier?: string;
  header?: ReactNode;
  children: ReactNode;
}

export const personalPageRootClass = (pageModifier?: string, embedded = false): string =>
  classNames("personal-page", embedded && "personal-page--embedded", pageModifier);

/** The frame of a library page, on its own or as a team's. */
export function PersonalPageShell({ embedded = false, pageModifier, header, children }: PersonalPageShellProps) {
  const body = (
    <div className={personalPageRootClass(pageModifier, embedded)}>
      {embedded && header}
      {children}
    </div>
  );
  return embedded ? (
    body
  ) : (
    <PageShell tier="workspace" className={pageModifier} header={header}>
      {body}
    </PageShell>
  );
}

/** An empty page offers to create in its middle instead. */
export const showPersonalPageCreateBar = (embedded: boolean, isLoading: boolean, itemCount: number): boolean =>
  itemCount > 0 ? !(embedded && isLoading) : isLoading && !embedded;

export const showPageHeaderCreateAction = (embedded: boolean, isLoading: boolean, itemCount: number): boolean =>
  itemCount > 0 || (isLoading && !embedded);

/** The bar says nothing of an empty list. */
export const libraryWindowBarCountMeta = (count: number): number | undefined => count || undefined;
