import { extractCode } from "@shared/errors/read-error";

/** For `catch`. Ignores these errors, for example because a record that should be deleted no longer exists. */
export const ignoreErrors =
  (...codes: readonly string[]) =>
  (failure: unknown): void => {
    if (!codes.includes(extractCode(failure) ?? "")) {
      throw failure;
    }
  };
