/** The open dialogs, the topmost one last. */
const modals: Element[] = [];

/** Makes everything below a dialog inert. Returns a function that undoes it. */
export function pushModalInert(dialog: Element): () => void {
  modals.push(dialog);
  updateInert();
  return () => {
    modals.splice(modals.lastIndexOf(dialog), 1);
    updateInert();
  };
}

/** Floating elements are appended to the body, so whatever comes before the dialog there lies below it. */
function updateInert(): void {
  const top = modals.at(-1);
  let beneath = top !== undefined;
  for (const part of document.body.children) {
    beneath &&= !part.contains(top ?? null);
    part.toggleAttribute("inert", beneath && !part.hasAttribute("data-over-dialogs"));
  }
}
