import { readField } from "@shared/common/read-field";
import { isServerUnreachableError } from "@shared/errors/connectivity";
import { registerClearableCache } from "./client-caches";
import { refuseInOtherAccount, watchAccount } from "./write-queue";

/** Later than this, the same words are meant anew. Also as far as the service's clock may be behind. */
const REPEAT_WITHIN_MS = 300_000;

export interface Made {
  id: string;
  createdAt: string;
}

/** Writes that got no answer, by what they said. */
const unanswered = new Map<string, { sentAt: number; known: readonly Made[] }>();
/** The ids that writes were answered with: such a record is no other write's. */
const answered = new Set<unknown>();
registerClearableCache(() => {
  unanswered.clear();
  answered.clear();
});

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
    Date.parse(createdAt) > first.sentAt - REPEAT_WITHIN_MS &&
    !answered.has(id) &&
    !first.known.some((record) => record.id === id);
  const isSameAccount = watchAccount();
  try {
    const made = isRepeated ? await findMade(isNew) : undefined;
    refuseInOtherAccount(isSameAccount);
    const answer = made ?? (await send());
    if (isSameAccount()) {
      unanswered.delete(key);
      answered.add(readField(answer, "id"));
    }
    return answer;
  } catch (failure) {
    if (isServerUnreachableError(failure) && isSameAccount()) {
      unanswered.set(key, first);
    }
    throw failure;
  }
}

interface MakingTitled<Answer> extends Omit<Making<Answer>, "findMade"> {
  title: string;
  /** Asks the service for those that there are now. */
  list: () => Promise<readonly Answer[]>;
}

/** For a record that is known again by its title. */
export const makeTitledOnce = <Answer extends Made & { title: string }>({
  title,
  list,
  ...making
}: MakingTitled<Answer>): Promise<Answer> =>
  makeOnce({
    ...making,
    findMade: async (isNew) => (await list()).find((record) => record.title === title && isNew(record)),
  });
