import { webUtils } from "electron";

/**
 * A file, always the last argument, travels as its bytes, its name, its type and its place on this device. One that has
 * a place is read from there, so that its size never matters; one that was pasted or drawn has none and travels itself.
 */
export async function unpackFile(args: readonly unknown[]): Promise<readonly unknown[]> {
  const file = args.at(-1);
  if (!(file instanceof File)) {
    return args;
  }
  // Some shells have to ask the browser first.
  const place = await webUtils.getPathForFile(file);
  const bytes = place ? null : new Uint8Array(await file.arrayBuffer());
  return [...args.slice(0, -1), bytes, file.name, file.type, place || null];
}
