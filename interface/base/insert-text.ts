/** Replaces a part of a field's text as if it was typed, so that the user can undo it. */
export function insertText(
  field: HTMLInputElement | HTMLTextAreaElement,
  text: string,
  startIndex: number,
  endIndex: number,
): void {
  field.focus();
  field.setSelectionRange(startIndex, endIndex);
  document.execCommand("insertText", false, text);
}
