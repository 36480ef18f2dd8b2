/*
 * Sets the type of the message tables, where a code may have no entry, and a general sentence that
 * fits any error.
 */
import type { ErrorCode } from "../codes";

export type Messages = Readonly<Partial<Record<ErrorCode, string>>>;

export const DEFAULT_USER_ERROR_MESSAGE = "Something went wrong. Please try again.";
