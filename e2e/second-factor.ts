import { generateSync } from "otplib";
import type { Page } from "playwright-core";

/** Registers an account with an authenticator app and signs out. Returns what is needed to sign in again. */
export async function registerWithSecondFactor(
  page: Page,
  user: { email: string; username: string; password: string },
) {
  await page.evaluate((payload) => window.auth.register(payload), user);
  const { secret } = await page.evaluate(() => window.auth.setupTotp());
  const codeIn = (seconds: number) => generateSync({ secret, epoch: Math.floor(Date.now() / 1000) + seconds });
  const { recoveryCodes = [] } = await page.evaluate((code) => window.auth.verifyTotpEnrollment({ code }), codeIn(0));
  await page.evaluate(() => window.auth.logout());
  // The service accepts a code only once, so this is the code of the next half minute.
  return { nextCode: () => codeIn(30), recoveryCodes };
}
