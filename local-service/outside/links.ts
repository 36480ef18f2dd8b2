import type { ErrorCode } from "@shared/errors/codes";
import { refuse } from "../refusal";

/** Adds a link. Throws if there is already one to the same place, or if there are too many. */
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
