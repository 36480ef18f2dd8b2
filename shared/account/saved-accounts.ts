import { msg } from "../i18n/msg";

/** The number is `MAX_STORED_ACCOUNTS`. */
export const ACCOUNT_REGISTRY_AT_CAPACITY_MESSAGE = msg(
  "You can save up to 5 accounts on this device. Remove one to add another.",
);

export class AccountRegistryAtCapacityError extends Error {
  override readonly name = "AccountRegistryAtCapacityError";
  readonly code = "ACCOUNT_REGISTRY_AT_CAPACITY";

  constructor() {
    super(ACCOUNT_REGISTRY_AT_CAPACITY_MESSAGE);
  }
}

export class AccountNotFoundError extends Error {
  override readonly name = "AccountNotFoundError";
  readonly code = "SAVED_ACCOUNT_NOT_FOUND";

  constructor() {
    super("That saved account is no longer on this device. Sign in again.");
  }
}
