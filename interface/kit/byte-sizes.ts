import { formatInteger } from "./dates/format";

const STORAGE_UNITS = ["B", "KB", "MB", "GB", "TB"];

export function formatStorageBytes(bytes: number): string {
  if (!Number.isFinite(bytes) || bytes <= 0) {
    return "0 B";
  }
  const power = Math.max(
    0,
    STORAGE_UNITS.findLastIndex((_, index) => 1024 ** index <= bytes),
  );
  const amount = bytes / 1024 ** power;
  const text = power === 0 || amount >= 100 ? formatInteger(Math.round(amount)) : amount.toFixed(1).replace(/\.0$/, "");
  return `${text} ${STORAGE_UNITS[power]}`;
}
