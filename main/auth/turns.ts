let last: Promise<unknown> = Promise.resolve();

/**
 * Runs the steps that read, change and save accounts one after another, so that none overwrites another's change.
 * A step must not call `inTurn` itself, nor wait for the user.
 */
export function inTurn<Result>(step: () => Promise<Result>): Promise<Result> {
  const turn = last.then(step);
  last = turn.catch(() => {});
  return turn;
}
