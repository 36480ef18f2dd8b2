export const DEFAULT_LOCALE = "en-US";

/** Creating a formatter is slow. Keep it if you format many numbers. */
export const getIntegerFormatter = (locale = DEFAULT_LOCALE): Intl.NumberFormat => new Intl.NumberFormat(locale);

export const formatInteger = (value: number, locale = DEFAULT_LOCALE): string =>
  getIntegerFormatter(locale).format(value);
