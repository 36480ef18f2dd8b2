import { addNora, signIn } from "../client";
import { showRoute } from "../controls";
import { type Walk, walk } from "./walk";

async function codeFrom({ desk }: Pick<Walk, "desk">, email: string): Promise<string> {
  const [invitation] = await desk.service.owned({ collection: "team-invitations", email });
  return String(invitation?.inviteCode);
}

walk(
  "teams hub",
  async ({ desk, page, picture }) => {
    const button = (name: string) => page.getByRole("button", { name, exact: true }).last();
    const closeDialog = async () => {
      await page.keyboard.press("Escape");
      await page.getByRole("dialog").waitFor({ state: "detached" });
    };
    await showRoute(page, "/home/teams");
    await page.getByText("Last activity").waitFor({ state: "attached" });
    await button("Accept").waitFor();
    await picture("teams-hub");

    await button("Create team").click();
    await page.getByText("Who can join").waitFor();
    await picture("team-create");
    await closeDialog();

    await button("Invite code").click();
    await page.getByLabel("Invite code character 1 of 8").focus();
    await page.keyboard.type(await codeFrom({ desk }, "tomas@harbourcycles.com"));
    await page.keyboard.press("Enter");
    await page.getByText("Join as Member").waitFor();
    await picture("team-join-code");
    await closeDialog();

    // The client repeats a request by itself if the service is down, but not if it refuses, so "Try again" stays.
    const refusal = { status: 403, code: "FORBIDDEN" } as const;
    await desk.service.interfere({ request: "GET /teams/discover", failure: refusal, times: 99 });
    await button("Discover").click();
    await button("Try again").waitFor();
    await desk.service.letBe();
    await button("Try again").click();
    await page.getByRole("listitem").filter({ hasText: "Old Harbour traders" }).getByText("Join").click();
    await page.locator(".ui-alert--info").waitFor();
    await picture("teams-discover");

    await addNora(page);
    await showRoute(page, "/home/teams");
    await page.getByText("No teams yet").waitFor();
    await picture("teams-hub-empty");
  },
  { expectedErrors: /403|already|filed/ },
);

walk(
  "invitation link",
  async ({ desk, page, picture }) => {
    await showRoute(page, `/invite?code=${await codeFrom({ desk }, "tomas@harbourcycles.com")}`);
    await page.getByText("Valid until").waitFor();
    await picture("invite-visitor");
    await page.getByRole("link", { name: "Sign in to accept" }).click();
    await signIn(page, desk.user);
    await page.getByRole("button", { name: "Accept invitation" }).waitFor();
    await picture("invite");
  },
  { signedOut: true },
);
