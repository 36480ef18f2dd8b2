import { readFileSync } from "node:fs";
import { join } from "node:path";
import type { Protocol } from "devtools-protocol";
import { userDataFolder } from "./application";
import type { Page } from "./window/page";
import { writeWhole } from "./write-whole";

type Credential = Protocol.WebAuthn.Credential;

const OPTIONS: Protocol.WebAuthn.VirtualAuthenticatorOptions = {
  protocol: "ctap2",
  transport: "internal",
  hasResidentKey: true,
  hasUserVerification: true,
  isUserVerified: true,
  automaticPresenceSimulation: true,
};

/** The session of the window that stands for the system's browser. */
export const SYSTEM_BROWSER = "outside";

/** Outside of browsers, only Windows offers the computer's passkeys. */
export const mayUsePasskeys = (partition: string | undefined): boolean =>
  partition === SYSTEM_BROWSER || (partition !== undefined && process.platform === "win32");

const fileOf = () => join(userDataFolder(), "passkeys.json");

function readCredentials(): Credential[] {
  try {
    return JSON.parse(readFileSync(fileOf(), "utf8"));
  } catch {
    return [];
  }
}

/** A device has one passkey for each account of a site: a new one replaces the last. */
function keep(credential: Credential): void {
  const isOther = ({ rpId, userHandle }: Credential) =>
    rpId !== credential.rpId || userHandle !== credential.userHandle;
  writeWhole(fileOf(), [...readCredentials().filter(isOther), credential]);
}

/**
 * Adds a virtual device that confirms all passkey requests, for computers without one. Its passkeys only work with the
 * local service.
 */
export async function plugInAuthenticator(page: Page): Promise<void> {
  page.on("WebAuthn.credentialAdded", ({ credential }) => keep(credential));
  // The authenticator counts its uses. The service rejects passkeys whose count doesn't increase, so store it.
  page.on("WebAuthn.credentialAsserted", ({ credential }) => keep(credential));
  await page.send("WebAuthn.enable");
  const { authenticatorId } = await page.send("WebAuthn.addVirtualAuthenticator", { options: OPTIONS });
  await Promise.all(
    readCredentials().map((credential) => page.send("WebAuthn.addCredential", { authenticatorId, credential })),
  );
}
