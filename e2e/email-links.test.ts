import { expect, it } from "vitest";
import { type Desk, openDesk, showTasks, signIn } from "./client";

const followLink = (desk: Desk, page: string, token = "") =>
  desk.launch({ args: [`tarnivex://app/${page}?token=${token}`] }).ended;

it("signs up, and verifies the address by the link of its e-mail", async () => {
  const desk = await openDesk();
  const { page } = await desk.start();
  const email = "new.rider@harbourcycles.com";
  await page.getByRole("button", { name: "Create an account" }).click();
  await page.getByLabel("Email").fill(email);
  await page.getByLabel("Password").first().fill("long enough");
  await page.keyboard.press("Enter");
  await page.getByText("Verify your email").waitFor();

  await followLink(desk, "verify-email", (await desk.service.lastMail({ email }))?.token);
  await page.getByText("Your email is verified.").waitFor();
  await page.getByRole("link", { name: "Continue to Tarnivex" }).click();
  await page.locator("#main-content").waitFor();
  await expect.poll(() => page.getByText("Verify your email").count()).toBe(0);
});

it("sets a forgotten password by the newest link, also after a dead one", async () => {
  const desk = await openDesk();
  const { page } = await desk.start();
  const user = { email: desk.user.email, password: "another one" };
  const setPassword = async () => {
    await page.getByLabel("New password").fill(user.password);
    await page.keyboard.press("Enter");
  };
  await page.getByRole("link", { name: "Forgot password?" }).click();
  await page.getByRole("button", { name: "Send reset link" }).waitFor();
  await page.getByLabel("Email").fill(user.email);
  await page.keyboard.press("Enter");
  await page.getByText("Check your email").waitFor();

  await followLink(desk, "reset-password", "outdated");
  await setPassword();
  await page.getByText("This reset link is invalid or has expired.").waitFor();
  await followLink(desk, "reset-password", (await desk.service.lastMail({ email: user.email }))?.token);
  await setPassword();
  await page.getByRole("button", { name: "Log in", exact: true }).waitFor();
  await signIn(page, user);
  await showTasks(page);
});
