/**
 * Returns the parts of a path that match the "*" in a pattern, without decoding them:
 * `pathReader("/tasks/*")("/tasks/7/edit?x=1")` gives `["7"]`.
 */
export function pathReader(shape: string): (path: string) => string[] | null {
  const pattern = new RegExp(`^${shape.replaceAll("*", "([^/?]+)")}`);
  return (path) => pattern.exec(path)?.slice(1) ?? null;
}
