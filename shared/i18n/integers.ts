export const DEFAULT_LOCALE = "en-US";

/** Costly to make: who writes many numbers keeps one. */
export const getIntegerFormatter = (locale = DEFAULT_LOCALE): Intl.NumberFormat => new Intl.NumberFormat(locale);

export const formatInteger = (value: number, locale = DEFAULT_LOCALE): string =>
  getIntegerFormatter(locale).format(value);
