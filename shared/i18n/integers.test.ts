import { expect, it } from "vitest";
import { formatInteger } from "./integers";
import { SUPPORTED_LOCALES } from "./locales";

it.each(SUPPORTED_LOCALES)("writes whole numbers as the platform does in $englishName", ({ code }) => {
  const values = [0, 7, 999, 1000, 65_536, 1_234_567, -3, -4321];
  expect(values.map((value) => formatInteger(value, code))).toEqual(
    values.map((value) => new Intl.NumberFormat(code).format(value)),
  );
  expect(formatInteger(1_234_567)).toBe("1,234,567");
});
