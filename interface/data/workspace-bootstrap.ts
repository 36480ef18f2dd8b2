/** Whether the signed-in user's first page has been shown. The start screen appears once per account. */
let bootstrapped = false;

export const isWorkspaceBootstrapped = (): boolean => bootstrapped;

export function markWorkspaceBootstrapped(): void {
  bootstrapped = true;
}

export function resetWorkspaceBootstrap(): void {
  bootstrapped = false;
}
