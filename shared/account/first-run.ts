/** Users who took the tour in an earlier version don't have to go through the setup again. */
export const isSetupComplete = (done: { setupCompleted: boolean; tourCompleted: boolean }): boolean =>
  done.setupCompleted || done.tourCompleted;
