import { expect, it } from "vitest";
import { type Desk, openDesk } from "./client";
import { registerWithSecondFactor } from "./second-factor";

async function openSignIn(desk: Desk) {
  const { page } = await desk.start();
  await page.getByRole("button", { name: "Log in", exact: true }).waitFor();
  return page;
}

const person = (number: number) => ({
  email: `rider${number}@harbourcycles.com`,
  username: `rider${number}`,
  password: "long enough",
});

it("saves five accounts, refuses a sixth without harm, and goes on as the one before after signing out", async () => {
  const page = await openSignIn(await openDesk());
  for (const number of [1, 2, 3, 4, 5]) {
    await page.evaluate((payload) => window.auth.register(payload), person(number));
  }
  await page.evaluate(() => window.tasks.create({ title: "Fifth", lifeContext: "personal" }));
  const refusal = page.evaluate(
    (payload) => window.auth.register(payload).catch(({ message }: { message: string }) => message),
    person(6),
  );
  expect(await refusal).toBe("You can save up to 5 accounts on this device. Remove one to add another.");
  const { tasks } = await page.evaluate(() => window.tasks.list({ lifeContext: "personal" }));
  expect(tasks.map(({ title }) => title)).toEqual(["Fifth"]);

  const next = await page.evaluate(() => window.auth.logout());
  expect(next.user?.email).toBe(person(4).email);
  expect((await page.evaluate(() => window.auth.me())).email).toBe(person(4).email);
});

it("asks for a second factor until the device is trusted", async () => {
  const page = await openSignIn(await openDesk());
  const { email, password } = person(1);
  const { nextCode, recoveryCodes } = await registerWithSecondFactor(page, person(1));
  expect(recoveryCodes).toHaveLength(10);

  const signIn = () => page.evaluate((payload) => window.auth.login(payload), { email, password });
  const asked = await signIn();
  if (asked.status !== "mfa_required") {
    throw new Error("Nobody asked for the second factor.");
  }
  const answer = (code: string) =>
    page.evaluate((payload) => window.auth.verifyMfa(payload).catch(({ code }: { code: string }) => code), {
      challengeId: asked.challenge.challengeId,
      method: "totp" as const,
      code,
      trustDevice: true,
      accountEmail: email,
    });
  expect(await answer("000000")).toBe("MFA_CODE_INVALID");
  expect(await page.evaluate(() => window.auth.getSession())).toMatchObject({ user: null });
  expect(await answer(nextCode())).toMatchObject({ status: "authenticated", user: { email } });

  await page.evaluate(() => window.auth.logout());
  expect(await signIn()).toMatchObject({ status: "authenticated", user: { email } });
});
