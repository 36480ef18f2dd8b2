import { markSetupWizardCompleted } from "../inbox/first-run/flags";

/** Otherwise the wizard would cover every screen in a test with a signed-in user. */
export function skipSetupWizard(...users: ({ id: string } | null)[]): void {
  for (const user of users) {
    if (user) {
      markSetupWizardCompleted(user.id);
    }
  }
}
