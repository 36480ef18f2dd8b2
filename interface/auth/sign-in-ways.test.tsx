// @vitest-environment jsdom

import type { Bridge } from "@shared/ipc/bridge";
import type { AuthLoginResult } from "@shared/ipc/session";
import { cleanup, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { installBridge, maja, sessionOf } from "../testing/bridge";
import { fill, press, stopClock } from "../testing/steps";

beforeEach(() => {
  vi.resetModules();
  localStorage.clear();
  location.hash = "";
});
afterEach(cleanup);

async function start(auth: Partial<Bridge["auth"]>, hash = "") {
  location.hash = hash;
  installBridge({ auth });
  const { App } = await import("../start/app");
  render(<App />);
  await screen.findByLabelText(/^Email/);
}

const signedIn: AuthLoginResult = { status: "authenticated", ...sessionOf(maja) };
const asked: AuthLoginResult = {
  status: "mfa_required",
  challenge: { challengeId: "c1", expiresIn: 300, methods: ["totp", "webauthn"], webauthnOptions: null },
};
const refuse =
  (code: string, message = "", details?: Record<string, unknown>) =>
  () =>
    Promise.reject({ code, message, details });

describe("a provider", () => {
  it("is asked only once despite further clicks, and can be cancelled without an error message", async () => {
    let cancel = () => {};
    const loginWithOAuth = vi.fn(
      () =>
        new Promise<AuthLoginResult>((_, reject) => {
          cancel = () => reject({ code: "INTERNAL_ERROR", message: "OAuth sign-in was cancelled." });
        }),
    );
    const loginWithPasskey = vi.fn<Bridge["auth"]["loginWithPasskey"]>();
    const cancelOAuthLogin = vi.fn(async () => {
      cancel();
      return { cancelled: true } as const;
    });
    await start({ loginWithOAuth, loginWithPasskey, cancelOAuthLogin });
    const [google, passkey] = ["Continue with Google", "Sign in with passkey"].map((name) =>
      screen.getByRole("button", { name }),
    );
    google?.click();
    passkey?.click();
    await screen.findByText("Complete sign-in in your browser.");
    press("Cancel");
    await waitFor(() => expect(screen.queryByRole("button", { name: "Cancel" })).toBeNull());
    expect(loginWithOAuth).toHaveBeenCalledExactlyOnceWith("google");
    expect(loginWithPasskey).not.toHaveBeenCalled();
    expect(screen.queryByRole("alert")).toBeNull();
  });

  it("shows an error and goes on waiting if the sign-in can't be cancelled", async () => {
    await start({ loginWithOAuth: () => new Promise(() => {}), cancelOAuthLogin: refuse("NETWORK_ERROR") });
    press("Continue with Google");
    fireEvent.click(await screen.findByRole("button", { name: "Cancel" }));
    await screen.findByRole("alert");
    expect(screen.getByText("Complete sign-in in your browser.")).toBeDefined();
  });

  it("shows the message of any other failed sign-in", async () => {
    await start({ loginWithOAuth: refuse("INTERNAL_ERROR", "OAuth sign-in timed out. Please try again.") });
    press("Continue with Microsoft");
    await screen.findByText("OAuth sign-in timed out. Please try again.");
  });
});

describe("a second factor", () => {
  it.each([
    // A provider may sign in another account than the one in the form.
    ["a provider", { email: "maj", password: "" }, {}],
    ["a password", { email: maja.email, password: "harbour-12" }, { accountEmail: maja.email }],
  ])("is asked for after %s, and remembers the device for the right account", async (_, form, expected) => {
    const verifyMfa = vi.fn(async () => signedIn);
    await start({ login: async () => asked, loginWithOAuth: async () => asked, verifyMfa });
    fill(/^Email/, form.email);
    if (form.password) {
      fill(/^Password/, form.password);
    } else {
      press("Continue with Google");
    }
    await screen.findByText("Verify it's you");
    fill("Authenticator code digit 1", "123456");
    const code = { challengeId: "c1", method: "totp", code: "123456", trustDevice: true };
    await waitFor(() => expect(verifyMfa).toHaveBeenCalledExactlyOnceWith({ ...code, ...expected }));
  });

  it("takes a recovery code, and counts a rate limit down where the code was refused", async () => {
    const verifyMfa = vi.fn(refuse("RATE_LIMITED", "", { retryAfterSeconds: 45 }));
    await start({ loginWithPasskey: async () => asked, verifyMfa });
    press("Sign in with passkey");
    fireEvent.click(await screen.findByRole("button", { name: "Use a recovery code" }));
    fill(/^Recovery code/, "abcd efg-h");
    fireEvent.click(screen.getByLabelText("Remember this device for 30 days"));
    stopClock();
    press("Verify");
    await screen.findByText(/Try again in 45s\.$/);
    expect(verifyMfa).toHaveBeenCalledExactlyOnceWith({ challengeId: "c1", method: "recovery", code: "ABCDEFG-H" });
  });

  it("leads back to the log-in form, which still has the e-mail and the password", async () => {
    await start({ login: async () => asked });
    fill(/^Email/, maja.email);
    fill(/^Password/, "harbour-12");
    fireEvent.click(await screen.findByRole("button", { name: "Back to log in" }));
    expect(document.activeElement).toBe(screen.getByLabelText(/^Password/));
    expect(screen.getByLabelText(/^Password/)).toHaveProperty("value", "harbour-12");
  });
});

it("tells a suspended user why, and lets them try as somebody else", async () => {
  const details = { suspendedAt: "2026-03-05T15:07:00Z", suspendedUntil: null, reason: "Spam" };
  await start({ login: refuse("ACCOUNT_SUSPENDED", "", details) });
  fill(/^Email/, maja.email);
  fill(/^Password/, "harbour-12");
  await screen.findByText("This suspension has no scheduled end date.");
  screen.getByText("Spam");
  expect(screen.queryByText("Time remaining")).toBeNull();
  press("Back to sign in");
  expect(screen.getByLabelText(/^Email/)).toHaveProperty("value", maja.email);
});
