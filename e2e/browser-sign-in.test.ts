/*
 * Tests the ways into the client that lead through another window, a browser or a link: a
 * provider's consent, passkeys and a staff member's impersonation. The service plays the other
 * side and supplies the links, which reach the client as arguments of a launch. Where a client is
 * already running, the test launches a second one with the link and then looks for the effect in
 * the first one's page.
 */
import { chromium } from "playwright-core";
import { expect, it } from "vitest";
import { requireBrowser } from "../scripts/browser.mjs";
import { openDesk, showTasks, signOut, waitForOpened } from "./client";

/**
 * Sets the platform by an environment variable, so that each test names the one it is about,
 * whatever machine it runs on.
 */
const on = (platform: NodeJS.Platform) => ({ env: { TARNIVEX_SHELL_PLATFORM: platform } });

it("signs in at a provider, whose answer arrives as a link, also with Apple on a Mac", async () => {
  const desk = await openDesk();
  const client = await desk.start(on("darwin"));
  await client.page.getByRole("button", { name: "Continue with Apple" }).click();
  await client.page.getByRole("button", { name: "Cancel" }).waitFor();
  const { link } = await desk.service.consent({ address: await waitForOpened(client) });
  // The second launch only has to deliver the link: it ends with code 0, and the tasks then appear
  // in the client that was started first.
  expect(await desk.launch({ args: [link] }).ended).toBe(0);
  await showTasks(client.page);
});

it("makes a passkey in a window of its own, and signs in with it alone or after the password", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn(on("win32"));
  const passkey = await page.evaluate(() => window.auth.registerPasskey("Workshop laptop"));
  expect(passkey).toMatchObject({ name: "Workshop laptop", recoveryCodes: expect.any(Array) });
  await signOut(page);
  await page.getByRole("button", { name: "Sign in with passkey" }).click();
  await showTasks(page);

  await signOut(page);
  const answer = await page.evaluate((user) => window.auth.login(user), desk.user);
  // Besides failing the test, this check tells TypeScript that `answer` has the `challenge` used
  // below.
  if (answer.status !== "mfa_required") {
    throw new Error("The password alone was enough");
  }
  // Without this token, the service's page can't ask for the passkey, so the client has to ask for it.
  const failure = { status: 503, code: "DATABASE_UNAVAILABLE" } as const;
  await desk.service.interfere({ request: "POST /auth/mfa/webauthn/ceremony-token", failure });
  await page.evaluate(
    ({ challengeId, webauthnOptions }) => window.auth.verifyMfaWithWebAuthn(challengeId, webauthnOptions),
    answer.challenge,
  );
  await showTasks(page);
  // The client's own page must be the last one left. Polling gives the passkey's window time to
  // close.
  await expect.poll(() => page.context().pages()).toHaveLength(1);
});

it("makes a passkey in the system's browser, which leads back by a link", async () => {
  const desk = await openDesk();
  const client = await desk.startSignedIn(on("linux"));
  // Not awaited here, because the registration can't finish until the link has come back from the
  // browser. The last line of the test awaits it.
  const passkey = client.page.evaluate(() => window.auth.registerPasskey("Phone"));
  const browser = await chromium.launch({ executablePath: requireBrowser(), args: ["--no-sandbox"] });
  try {
    const page = await browser.newPage();
    const devtools = await page.context().newCDPSession(page);
    await devtools.send("Page.enable");
    // The virtual authenticator has to exist before the page opens. It counts its user as
    // verified, so no person has to confirm anything.
    await devtools.send("WebAuthn.enable");
    const device = { protocol: "ctap2", transport: "internal", hasResidentKey: true, isUserVerified: true } as const;
    await devtools.send("WebAuthn.addVirtualAuthenticator", { options: { ...device, hasUserVerification: true } });
    // Listens before the page is opened, so that the navigation can't be missed. A promise settles
    // once, so the first address that a frame asks for is the link, and later ones change nothing.
    const link = new Promise<string>((resolve) => {
      devtools.on("Page.frameRequestedNavigation", ({ url }) => resolve(url));
    });
    await page.goto(await waitForOpened(client));
    expect(await desk.launch({ args: [await link] }).ended).toBe(0);
  } finally {
    await browser.close();
  }
  expect(await passkey).toMatchObject({ name: "Phone" });
});

it("shows a staff member another user's client, and the own one afterwards", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn(on("linux"));
  const target = "priya@harbourcycles.com";
  const { link } = await desk.service.impersonate({ staff: desk.user.email, target });
  await desk.launch({ args: [link] }).ended;
  // The launch may end before the first client has changed its user, so the test asks until the
  // other address appears.
  await expect.poll(async () => (await page.evaluate(() => window.auth.me())).email).toBe(target);
  const session = await page.evaluate(() => window.auth.exitImpersonation());
  expect(session).toMatchObject({ user: { email: desk.user.email } });
  await showTasks(page);
  const sent = await desk.service.requests();
  // Coming back to the own session isn't enough: the service must also have been told of the
  // release, and have accepted it.
  expect(sent.find(({ path }) => path === "/staff/impersonation/release")?.status).toBe(200);
});

it("says why a staff member's link failed that started the client", async () => {
  const desk = await openDesk();
  const { link } = await desk.service.impersonate({ staff: desk.user.email, target: "priya@harbourcycles.com" });
  // Replaces the value up to the next "&" and leaves the rest of the link as it was. Here the link
  // starts the client itself, so no running one takes it over.
  const expired = link.replace(/expiresAt=[^&]*/, "expiresAt=2026-01-01T00%3A00%3A00Z");
  const { page } = await desk.start({ args: [expired] });
  await page.getByText("This impersonation link has expired.").waitFor();
});
