import { walk } from "./walk";

walk(
  "sign in and up",
  async ({ page, picture }) => {
    await picture("sign-in");
    await page.getByRole("button", { name: "Create an account" }).click();
    await picture("sign-up");
  },
  { signedOut: true },
);
