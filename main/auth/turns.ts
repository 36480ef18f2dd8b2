let last: Promise<unknown> = Promise.resolve();

/**
 * What reads, changes and saves accounts or session goes one after another, so that no change undoes another.
 * A step must not wait for a turn of its own, nor for the user.
 */
export function inTurn<Result>(step: () => Promise<Result>): Promise<Result> {
  const turn = last.then(step);
  last = turn.catch(() => {});
  return turn;
}
