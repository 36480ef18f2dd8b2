import type { ReactNode } from "react";
import { classNames } from "../class-names";
import { PageShell } from "../page/page-shell";

interface PersonalPageShellProps {
  /** Set inside a team's page, which has its own frame. */
  embedded?: boolean;
  pageModifier?: string;
  header?: ReactNode;
  children: ReactNode;
}

export const personalPageRootClass = (pageModifier?: string, embedded = false): string =>
  classNames("personal-page", embedded && "personal-page--embedded", pageModifier);

/** The frame of a library page, whether on its own or inside a team's page. */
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
    <PageShell tier="workspace" fullBleed className={pageModifier} header={header}>
      {body}
    </PageShell>
  );
}

/** An empty page has its "create" button in the middle instead. */
export const showPersonalPageCreateBar = (embedded: boolean, isLoading: boolean, itemCount: number): boolean =>
  itemCount > 0 ? !(embedded && isLoading) : isLoading && !embedded;

export const showPageHeaderCreateAction = (embedded: boolean, isLoading: boolean, itemCount: number): boolean =>
  itemCount > 0 || (isLoading && !embedded);

/** An empty list shows no count. */
export const libraryWindowBarCountMeta = (count: number): number | undefined => count || undefined;
