const BLOCKS = "p, div, h1, h2, h3, h4, h5, h6, ul, ol, li, blockquote, pre";

/** Notes have no tables. Makes each row of a pasted one a paragraph, with a space after each cell. */
export function rowsToParagraphs(html: string): string {
  const page = new DOMParser().parseFromString(html, "text/html");
  const tables = [...page.querySelectorAll("table")];
  // The last one first, because a cell may contain a table.
  for (const table of tables.reverse()) {
    const lines = Array.from(table.querySelectorAll("caption, tr"), (row) => {
      const line = page.createElement("p");
      for (const cell of row instanceof HTMLTableRowElement ? row.cells : [row]) {
        for (const block of cell.querySelectorAll(BLOCKS)) {
          block.replaceWith(...block.childNodes, " ");
        }
        line.append(...cell.childNodes, " ");
      }
      return line;
    });
    table.replaceWith(...lines);
  }
  return tables.length > 0 ? page.body.innerHTML : html;
}
