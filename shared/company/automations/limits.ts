/** Limits for the validation of rules and for the fields of the builder. */
export const AUTOMATION_LIMITS = {
  name: 200,
  tag: 40,
  hoursBefore: 720,
  branch: 200,
  timezone: 64,
  dayOfMonth: 31,
  dueAmount: 365,
  delayAmount: 720,
  recipients: 10,
  approvers: 5,
  rotation: 20,
  notificationTitle: 120,
  notificationBody: 500,
  approvalNote: 500,
} as const;
