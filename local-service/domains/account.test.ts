import { authApi } from "@shared/api/auth";
import { supportApi } from "@shared/api/support";
import { teamsApi } from "@shared/api/teams";
import { unzipSync } from "fflate";
import { afterAll, beforeAll, expect, it } from "vitest";
import { createApiClient } from "../../main/api/client";
import { accounts } from "../accounts";
import { findPerson, JONAS, MAJA, SPRING_LAUNCH, TOMAS } from "../seeds/people";
import { ELIN } from "../seeds/second-factor";
import { type RunningService, startService } from "../server";
import { signedInAs } from "../testing";

let running: RunningService;

beforeAll(async () => {
  running = await startService();
});
afterAll(() => running.stop());

const passwordOf = (email: string) => findPerson(running.service, email).toldPassword ?? "";

it("asks for the password and the second factor of an account that has both", async () => {
  const elin = createApiClient(authApi, signedInAs(running, ELIN));
  const { id, recoveryCodes } = findPerson(running.service, ELIN);
  const [currentPassword, code = ""] = [passwordOf(ELIN), ...recoveryCodes];
  const refusals = [
    [() => elin.disableTotp({ code: "123456" }), "REAUTH_REQUIRED"],
    [() => elin.disableTotp({ currentPassword, code }), "MFA_CODE_INVALID"],
    [() => elin.deletePasskey("any", { code }), "REAUTH_REQUIRED"],
    [() => elin.regenerateRecoveryCodes({ code }), "REAUTH_REQUIRED"],
    [() => elin.revealRecoveryCodes({ currentPassword }), "REAUTH_REQUIRED"],
  ] as const;
  for (const [request, refusal] of refusals) {
    await expect(request()).rejects.toMatchObject({ code: refusal });
  }

  accounts.changeById(running.service, id, { passwordHash: null, totpSecret: null });
  expect(await elin.revealRecoveryCodes({ code })).toEqual({ recoveryCodes: recoveryCodes.slice(1) });
});

it("serves a support ticket's file only at its complete address", async () => {
  const support = createApiClient(supportApi, signedInAs(running, TOMAS));
  const [ticket] = (await support.listMyTickets({})).tickets;
  const url = (await support.getTicket(ticket?.id ?? "")).messages[0]?.attachments[0]?.url ?? "";
  expect(await (await fetch(url)).text()).toContain("Reminder planned");
  expect((await fetch(url.replace(/[^/]+$/, "guess"))).status).toBe(404);
});

it("exports routines and teams, and deletes an account with the teams that it owns", async () => {
  const session = signedInAs(running, MAJA);
  const headers = { Authorization: `Bearer ${session.getAccessToken()}` };
  const archive = unzipSync(await (await fetch(`${running.apiBaseUrl}/users/me/export`, { headers })).bytes());
  expect(Buffer.from(archive["teams.json"] ?? []).toString()).toContain(SPRING_LAUNCH);
  expect(JSON.parse(Buffer.from(archive["routines.json"] ?? []).toString())).not.toEqual([]);

  const jonas = createApiClient(teamsApi, signedInAs(running, JONAS));
  const names = async () => (await jonas.list({})).teams.map(({ name }) => name);
  expect(await names()).toContain(SPRING_LAUNCH);
  await createApiClient(authApi, session).deleteAccount({ confirmation: "DELETE", currentPassword: passwordOf(MAJA) });
  expect(await names()).not.toContain(SPRING_LAUNCH);
});
