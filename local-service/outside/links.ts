import type { ErrorCode } from "@shared/errors/codes";
import { refuse } from "../refusal";

/** The links with one more, unless it leads where another does or there are enough. */
export function withLink<Link extends object>(
  links: readonly Link[],
  link: Link,
  keyOf: (link: Link) => string,
  refusals: { duplicate: ErrorCode; limit: ErrorCode; max: number },
): Link[] {
  if (links.some((other) => keyOf(other) === keyOf(link))) {
    refuse(409, refusals.duplicate);
  }
  return links.length < refusals.max ? [...links, link] : refuse(409, refusals.limit);
}
