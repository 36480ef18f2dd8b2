/**
 * Reads the segments that stand for each "*" at the start of a path, as they are written there:
 * `pathReader("/tasks/*")("/tasks/7/edit?x=1")` gives `["7"]`.
 */
export function pathReader(shape: string): (path: string) => string[] | null {
  const pattern = new RegExp(`^${shape.replaceAll("*", "([^/?]+)")}`);
  return (path) => pattern.exec(path)?.slice(1) ?? null;
}
