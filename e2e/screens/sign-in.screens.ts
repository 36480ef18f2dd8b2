/*
 * Walks the ways into the application and the ways of being turned away: signing in and up, the
 * second factor, links from mails, an expired session and the splash. All but the expired session
 * begin signed out. Refusals come partly from real wrong input and partly from
 * `desk.service.interfere`, which answers a named request with a chosen failure. Each interference
 * is set before the action that sends the request.
 */
import { failures } from "../../local-service/controls";
import { signIn } from "../client";
import { showRoute } from "../controls";
import { registerWithSecondFactor } from "../second-factor";
import { walk } from "./walk";

const signedOut = { signedOut: true };

walk(
  "sign in",
  async ({ page, picture }) => {
    await picture("sign-in");
    await page.getByRole("button", { name: "Continue with Google" }).click();
    // The busy mark shows that the card is waiting for the browser, which is the state to picture.
    await page.locator(".auth__card [aria-busy=true]").waitFor();
    await picture("sign-in-browser");
  },
  signedOut,
);

walk(
  "refused at the door",
  async ({ desk, page, picture }) => {
    await page.getByRole("button", { name: "Create an account" }).click();
    // This address already has an account, so the sign-up below is refused although the password
    // is acceptable.
    await page.getByLabel("Email").fill(desk.user.email);
    await picture("sign-up");
    await page.getByLabel("Password").first().fill("long enough");
    await page.keyboard.press("Enter");
    await page.getByRole("alert").first().waitFor();
    await picture("sign-up-refused");
    await page.getByRole("button", { name: "Log in" }).last().click();
    await page.getByText("Welcome back").waitFor();
    // The spread keeps the rest of the real user and replaces only the password.
    await signIn(page, { ...desk.user, password: "wrong" });
    await page.getByText("No account yet?").waitFor();
    await picture("sign-in-refused");
    // Seven days in milliseconds, 604,800,000, added to the current time, so the suspension always
    // has time remaining to show.
    const inAWeek = new Date(Date.now() + 7 * 86_400_000).toISOString();
    const failure = failures.suspended("Adverts in team channels, after two warnings.", inAWeek);
    await desk.service.interfere({ request: "POST /auth/login", failure });
    // The password is right this time, so the refusal can only come from the interference. The
    // same holds for the rate limit below.
    await signIn(page, desk.user);
    await page.getByText("Time remaining").waitFor();
    await picture("suspended");
    await page.getByRole("button", { name: "Back to sign in" }).click();
    await desk.service.interfere({ request: "POST /auth/login", failure: failures.rateLimited(90) });
    await signIn(page, desk.user);
    await page.getByText("Try again in").waitFor();
    await picture("sign-in-wait");
  },
  signedOut,
);

walk(
  "second factor",
  async ({ page, picture }) => {
    const user = { email: "rider@harbourcycles.com", username: "rider", password: "long enough" };
    await registerWithSecondFactor(page, user);
    await signIn(page, user);
    await page.getByText("Verify it's you").waitFor();
    await picture("second-factor");
    // The digits are typed at the page, so the code field must hold the focus. A made-up code is
    // refused and leaves the alert that the next steps rely on.
    await page.keyboard.type("000000");
    await page.getByRole("alert").waitFor();
    await picture("second-factor-refused");
    await page.getByRole("button", { name: "Use a recovery code" }).click();
    // The refusal belongs to the code form and must be gone before the recovery form is pictured.
    await page.getByRole("alert").waitFor({ state: "detached" });
    await picture("recovery-code");
  },
  signedOut,
);

walk(
  "e-mail links",
  async ({ desk, page, picture }) => {
    await page.getByRole("link", { name: "Forgot password?" }).click();
    await page.getByRole("button", { name: "Send reset link" }).waitFor();
    await picture("forgot-password");
    await page.getByLabel("Email").fill(desk.user.email);
    await page.keyboard.press("Enter");
    await page.getByText("Check your email").waitFor();
    await picture("forgot-password-sent");
    // The reset form opens even with a dead token. Only sending the new password brings up the
    // refusal, so there is a picture on each side of Enter.
    await showRoute(page, "/reset-password?token=outdated");
    await page.getByLabel("New password").fill("another one");
    await picture("reset-password");
    await page.keyboard.press("Enter");
    await page.getByText("This reset link is invalid").waitFor();
    await picture("reset-password-dead");
    await showRoute(page, "/verify-email?token=outdated");
    // The wording is matched loosely and may occur more than once, so the first match will do.
    await page
      .getByText(/verification link/i)
      .first()
      .waitFor();
    await picture("verify-email-dead");
    await showRoute(page, "/invite?code=abc");
    await page.getByText("This invitation is invalid.").waitFor();
    await picture("invite-dead");
  },
  signedOut,
);

walk(
  "new account",
  async ({ desk, page, picture }) => {
    const user = { email: "rider@harbourcycles.com", username: "rider", password: "long enough" };
    // The login request is cut off instead of answered, so the form reports that it could not
    // reach the service. Ten times covers repeated attempts.
    await desk.service.interfere({ request: "POST /auth/login", cut: true, times: 10 });
    await signIn(page, user);
    await page.getByRole("alert").waitFor();
    await picture("sign-in-unreachable");
    // The service must answer again before the account is registered.
    await desk.service.letBe();
    await page.evaluate((user) => window.auth.register(user), user);
    // Registering signs the user in. Changing the route before the main content stands could
    // collide with that switch.
    await page.locator("#main-content").waitFor();
    // The token comes from the last mail to the new address, so this can only run after
    // registering. Without a mail the route would carry the word "undefined", and the text below
    // would not appear.
    await showRoute(page, `/verify-email?token=${(await desk.service.lastMail({ email: user.email }))?.token}`);
    await page.getByText("Your email is verified.").waitFor();
    await picture("verify-email");
  },
  signedOut,
);

walk("session expired", async ({ desk, page, picture }) => {
  // Both are needed: with a valid refresh token, an expired access token could simply be renewed
  // and no dialog would appear.
  await desk.service.revokeRefreshTokens();
  await desk.service.expireAccessTokens();
  // Any call that needs the session reveals the loss. Its rejection is swallowed, because it would
  // otherwise fail the walk here.
  await page.evaluate(() => window.auth.me().catch(() => {}));
  await page.getByRole("dialog", { name: "Session expired" }).waitFor();
  await picture("session-expired");
  await page.getByRole("button", { name: "Use a different account" }).click();
  await page.getByText("Welcome back").waitFor();
  await picture("sign-in-again");
});

walk(
  "splash",
  async ({ page, picture }) => {
    // The splash stays until the interface has started, so its scripts are emptied.
    await page.route("**/assets/*.js", (route) => route.fulfill({ contentType: "text/javascript", body: "" }));
    // The scripts have already run once, so the emptied ones take effect only with a new load.
    await page.reload();
    await picture("splash");
  },
  signedOut,
);
