/** Formats "18:30" as "6:30 PM", in all languages. */
export function formatTime24(time: string): string {
  const [hour = "", minutes = "00"] = time.split(":");
  const hours = Number.parseInt(hour, 10);
  return time && `${hours % 12 || 12}:${minutes} ${hours >= 12 ? "PM" : "AM"}`;
}
