export function resolveConnectedToast(account: string | null | undefined, serviceLabel: string): string {
  const name = account?.trim();
  return name ? `Connected ${name}` : `${serviceLabel} connected`;
}

/** Expects the English message. A cancelled connection isn't shown as an error. */
export const isConnectCancelledMessage = (message: string): boolean => /cancelled/i.test(message);
