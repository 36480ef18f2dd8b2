export const DEFAULT_LOCALE = "en-US";

const formatters = new Map<string, Intl.NumberFormat>();

/** Creating a formatter is slow, and pages write many numbers. So there is one for each locale. */
export function getIntegerFormatter(locale = DEFAULT_LOCALE): Intl.NumberFormat {
  const formatter = formatters.get(locale) ?? new Intl.NumberFormat(locale);
  formatters.set(locale, formatter);
  return formatter;
}

export const formatInteger = (value: number, locale = DEFAULT_LOCALE): string =>
  getIntegerFormatter(locale).format(value);
