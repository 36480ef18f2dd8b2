import { beforeEach, expect, it, vi } from "vitest";
import { createUser, FakeService, keyring, keyringModule, setUpDevice, startSession } from "./testing";

vi.mock("@napi-rs/keyring", () => keyringModule);

/** With these pictures, the list of accounts is so long that it is stored in many entries. */
const withPicture = (number: number) => ({
  ...createUser(number),
  avatarUrl: `data:image/png;base64,${`${number}`.repeat(3000)}`,
});
const [ada, ben, cy] = [withPicture(1), withPicture(2), withPicture(3)];

type Client = Awaited<ReturnType<typeof startSession>>;
let service: FakeService;
const signIn = ({ session }: Client, user: typeof ada) => session.completeAuthenticatedLogin(service.issue(user));

beforeEach(() => {
  setUpDevice();
  service = new FakeService();
});

it.each<[string, (client: Client) => Promise<unknown>, (string | undefined)[]]>([
  ["a renewal", ({ session }) => session.refresh(), [ben.email]],
  ["adding an account", (client) => signIn(client, cy), [ben.email, cy.email]],
  ["a switch", (client) => client.switchTo(ada), [ben.email, ada.email]],
  ["signing out", (client) => client.logout(), [undefined, ada.email]],
])("loses no saved account if the client ends during %s", async (_what, act, expected) => {
  const client = await startSession(service);
  await signIn(client, ada);
  await signIn(client, ben);
  const moments: { entries: typeof keyring.entries; tokens: typeof service.refreshTokens }[] = [];
  keyring.onChange = () => moments.push({ entries: new Map(keyring.entries), tokens: new Map(service.refreshTokens) });
  await act(client);
  keyring.onChange = () => {};

  const found = new Set<string | undefined>();
  for (const { entries, tokens } of moments) {
    keyring.entries = entries;
    for (const [token, user] of tokens) {
      service.refreshTokens.set(token, user);
    }
    const next = await startSession(service);
    await next.session.refresh();
    const [shown, atService] = next.signedIn();
    found.add(shown);
    expect(atService).toBe(shown);
    expect((await next.switchTo(ada)).user).toEqual(ada);
  }
  expect([...found]).toEqual(expected);
});
