export function resolveConnectedToast(account: string | null | undefined, serviceLabel: string): string {
  const name = account?.trim();
  return name ? `Connected ${name}` : `${serviceLabel} connected`;
}

/** Is given the English message. A flow that was called off is no failure to tell of. */
export const isConnectCancelledMessage = (message: string): boolean => /cancelled/i.test(message);
