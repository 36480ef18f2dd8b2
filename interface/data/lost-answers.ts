import { isServerUnreachableError } from "@shared/errors/connectivity";
import { registerClearableCache } from "./client-caches";
import { refuseInOtherAccount, watchAccount } from "./write-queue";

/** Later than this, the same words are meant anew. Also as far as the service's clock may be behind. */
const REPEAT_WITHIN_MS = 300_000;

interface Made {
  id: string;
  createdAt: string;
}

/** Writes that got no answer, by what they said. */
const unanswered = new Map<string, { sentAt: number; known: readonly Made[] }>();
registerClearableCache(() => unanswered.clear());

export interface Making<Answer> {
  /** Equal for a write and its repetition. */
  key: string;
  /** The records of its kind that are there before it. */
  known: readonly Made[];
  send: () => Promise<Answer>;
  /** Asks the service for a record that says the same and is new. */
  findMade: (isNew: (record: Made) => boolean) => Promise<Answer | undefined>;
}

/** A write without an answer may have been done all the same: when the user repeats it, it first looks for that. */
export async function makeOnce<Answer>({ key, known, send, findMade }: Making<Answer>): Promise<Answer> {
  const sentAt = Date.now();
  const before = unanswered.get(key);
  const isRepeated = before !== undefined && sentAt - before.sentAt < REPEAT_WITHIN_MS;
  const first = isRepeated ? before : { sentAt, known };
  const isNew = ({ id, createdAt }: Made) =>
    Date.parse(createdAt) > first.sentAt - REPEAT_WITHIN_MS && !first.known.some((record) => record.id === id);
  const isSameAccount = watchAccount();
  try {
    const made = isRepeated ? await findMade(isNew) : undefined;
    refuseInOtherAccount(isSameAccount);
    const answer = made ?? (await send());
    unanswered.delete(key);
    return answer;
  } catch (failure) {
    if (isServerUnreachableError(failure) && isSameAccount()) {
      unanswered.set(key, first);
    }
    throw failure;
  }
}
