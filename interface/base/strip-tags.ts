/** Replaces all tags. Leaves out the text after the last ">", where many unclosed "<" would take minutes. */
export function stripTags(html: string, replacement: string): string {
  const end = html.lastIndexOf(">") + 1;
  return html.slice(0, end).replace(/<[^>]*>/g, replacement) + html.slice(end);
}
