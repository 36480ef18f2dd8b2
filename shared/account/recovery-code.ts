/** Formats a recovery code as "ABCD-EFGH". */
export const formatRecoveryCode = (text: string): string =>
  text
    .replace(/[^A-Za-z0-9]/g, "")
    .toUpperCase()
    .slice(0, 8)
    .replace(/^(.{4})(?=.)/, "$1-");

export const normalizeRecoveryCodeInput = (text: string): string => text.replace(/[^A-Za-z0-9-]/g, "").toUpperCase();

export const canSubmitRecoveryCode = (text: string): boolean => normalizeRecoveryCodeInput(text).length >= 8;
