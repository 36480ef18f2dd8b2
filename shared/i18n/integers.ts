export const DEFAULT_LOCALE = "en-US";

const formatters = new Map<string, Intl.NumberFormat>();

/** Creating a formatter is slow, and pages write many numbers. So there is one for each locale. */
export function getIntegerFormatter(locale = DEFAULT_LOCALE): Intl.NumberFormat {
  const formatter = formatters.get(locale) ?? new Intl.NumberFormat(locale);
  formatters.set(locale, formatter);
  return formatter;
}

/** The first formatter takes a noticeable time, so English and short numbers are written without one. */
export const formatInteger = (value: number, locale = DEFAULT_LOCALE): string =>
  Number.isSafeInteger(value) && value >= 0 && (locale === DEFAULT_LOCALE || value < 1000)
    ? String(value).replace(/\B(?=(\d{3})+$)/g, ",")
    : getIntegerFormatter(locale).format(value);
