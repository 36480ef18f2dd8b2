interface Page<Item> {
  items: readonly Item[];
  nextCursor?: string | null | undefined;
}

/**
 * Reads a list to its end. An item that is on two pages, because the list has changed in between, is kept once. `onPart`
 * gets what has been read so far whenever a further page follows.
 */
export async function readAllPages<Item extends { id: string }>(
  readPage: (from: { cursor?: string }) => Promise<Page<Item>>,
  onPart?: (items: readonly Item[]) => void,
): Promise<Item[]> {
  const found = new Map<string, Item>();
  let cursor: string | null | undefined;
  let next: string | null | undefined;
  do {
    cursor = next;
    const page = await readPage(cursor ? { cursor } : {});
    for (const item of page.items) {
      found.set(item.id, item);
    }
    next = page.nextCursor;
    if (next) {
      onPart?.([...found.values()]);
    }
    // A service that doesn't know the cursor would send the same page again and again.
  } while (next && next !== cursor);
  return [...found.values()];
}
