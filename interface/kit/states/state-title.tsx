import { createContext, use } from "react";

/**
 * The heading for the title of an empty or error state. A section, a dialog or another part of the page with a heading of
 * its own sets the next lower one for its content.
 */
export const StateHeadingContext = createContext<"h2" | "h3" | "h4">("h2");

export function StateTitle({ id, title }: { id?: string | undefined; title: string }) {
  const Heading = use(StateHeadingContext);
  return (
    <Heading className="ui-empty__title" id={id}>
      {title}
    </Heading>
  );
}
