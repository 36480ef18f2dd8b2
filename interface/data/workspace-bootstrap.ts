/** Whether the signed-in user's first page has been shown: the way there is shown once per account. */
let bootstrapped = false;

export const isWorkspaceBootstrapped = (): boolean => bootstrapped;

export function markWorkspaceBootstrapped(): void {
  bootstrapped = true;
}

export function resetWorkspaceBootstrap(): void {
  bootstrapped = false;
}
