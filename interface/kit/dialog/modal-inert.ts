/** From the lowest to the topmost. */
const modals: Element[] = [];

/** Puts everything beneath a dialog out of reach until the returned function is called. */
export function pushModalInert(dialog: Element): () => void {
  modals.push(dialog);
  updateInert();
  return () => {
    modals.splice(modals.lastIndexOf(dialog), 1);
    updateInert();
  };
}

/** What floats is added to the end of the body, so the order there says what lies beneath. */
function updateInert(): void {
  const top = modals.at(-1);
  let beneath = top !== undefined;
  for (const part of document.body.children) {
    beneath &&= !part.contains(top ?? null);
    part.toggleAttribute("inert", beneath && !part.hasAttribute("data-over-dialogs"));
  }
}
