import { markSetupWizardCompleted } from "../inbox/first-run/flags";

/** The wizard would lie over every screen of a signed-in test. */
export function skipSetupWizard(...users: ({ id: string } | null)[]): void {
  for (const user of users) {
    if (user) {
      markSetupWizardCompleted(user.id);
    }
  }
}
