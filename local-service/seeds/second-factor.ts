import { generateSecret } from "otplib";
import { accounts, hashPassword, randomSecret } from "../accounts";
import { giveRecoveryCodes } from "../second-factor";
import type { Service } from "../state";

/** This user needs a code at each sign-in. The authenticator's secret is printed at the start, like the passwords. */
export const ELIN = "elin@harbourcycles.com";

export function seedSecondFactor(service: Service): void {
  const toldPassword = randomSecret(9);
  const { id } = accounts.insert(
    service,
    { owner: "", team: null },
    {
      email: ELIN,
      username: "elin",
      displayName: "Elin Lindqvist",
      toldPassword,
      passwordHash: hashPassword(toldPassword),
      emailVerifiedAt: new Date().toISOString(),
      totpSecret: generateSecret(),
    },
  );
  giveRecoveryCodes(service, id);
}
