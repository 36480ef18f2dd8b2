import { z } from "zod";
import { createStoredRecord } from "../base/stored-record";

const record = createStoredRecord("unfinished-sign-outs.json", z.array(z.string()));

/** Accounts that were signed out but may still be in the credential store. The list is kept on disk. */
export class UnfinishedSignOuts {
  private noted: readonly string[] | null = null;

  get userIds(): readonly string[] {
    this.noted ??= record.read() ?? [];
    return this.noted;
  }

  add(userIds: readonly string[]): void {
    this.keep([...new Set([...this.userIds, ...userIds])]);
  }

  remove(userIds: readonly string[]): void {
    this.keep(this.userIds.filter((userId) => !userIds.includes(userId)));
  }

  private keep(userIds: readonly string[]): void {
    if (userIds.length === this.userIds.length) {
      return;
    }
    this.noted = userIds;
    if (userIds.length > 0) {
      record.write([...userIds]);
    } else {
      record.remove();
    }
  }
}
