/** "18:30" reads "6:30 PM", in every language. */
export function formatTime24(time: string): string {
  const [hour = "", minutes = "00"] = time.split(":");
  const hours = Number.parseInt(hour, 10);
  return time && `${hours % 12 || 12}:${minutes} ${hours >= 12 ? "PM" : "AM"}`;
}
