/** Also quick where a great many "<" are never closed, as a search for each one's end would not be. */
export function stripTags(html: string, replacement: string): string {
  const end = html.lastIndexOf(">") + 1;
  return html.slice(0, end).replace(/<[^>]*>/g, replacement) + html.slice(end);
}
