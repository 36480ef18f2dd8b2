/** Who took the tour of an earlier version is not asked to set up again. */
export const isSetupComplete = (done: { setupCompleted: boolean; tourCompleted: boolean }): boolean =>
  done.setupCompleted || done.tourCompleted;
