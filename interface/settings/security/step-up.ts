import { msg } from "@shared/i18n/msg";
import { t } from "../../base/i18n";
import { doOnce, makeOnce } from "../../data/lost-answers";

export interface AccountKind {
  hasPassword: boolean;
  totpEnabled: boolean;
}

/** The actions for which the user has to confirm their identity. */
export type StepUp = { use: "disableTotp" | "regenerate" | "reveal" } | { use: "removePasskey"; passkeyId: string };

/**
 * Which codes are accepted: only those of an authenticator, or also recovery codes. The name says which field is shown
 * first.
 */
type CodeAsked = "authenticator" | "authenticator-first" | "recovery-first";

interface ProofAsked {
  password: boolean;
  code: CodeAsked | null;
}

export interface Proof {
  currentPassword?: string;
  code?: string;
}

interface StepUpUse {
  title: string;
  submitLabel: string;
  tone: "danger" | "primary";
  lead: (account: AccountKind) => string;
  /** The code that is needed besides the password, which every account with a password has to enter. */
  code: (account: AccountKind) => CodeAsked | null;
  /** English in every language. */
  doneMessage?: string;
  failureMessage: string;
}

const eitherCode = ({ totpEnabled }: AccountKind) => (totpEnabled ? "authenticator-first" : "recovery-first");

export const STEP_UP_USES: Readonly<Record<StepUp["use"], StepUpUse>> = {
  disableTotp: {
    title: msg("Remove authenticator app"),
    submitLabel: msg("Remove"),
    tone: "danger",
    lead: ({ hasPassword }) =>
      hasPassword
        ? t("Enter your current password and a verification code to remove this factor.")
        : t("Enter a verification code to remove this factor."),
    code: () => "authenticator",
    doneMessage: "Authenticator app removed",
    failureMessage: "Could not complete that action.",
  },
  regenerate: {
    title: msg("New recovery codes"),
    submitLabel: msg("Generate new recovery codes"),
    tone: "primary",
    lead: ({ hasPassword }) =>
      hasPassword
        ? t("This replaces your existing recovery codes. Enter your password to continue.")
        : t("This replaces your existing recovery codes. Enter an authenticator or recovery code to continue."),
    code: (account) => (account.hasPassword ? null : eitherCode(account)),
    doneMessage: "New recovery codes generated",
    failureMessage: "Could not generate recovery codes.",
  },
  removePasskey: {
    title: msg("Remove passkey"),
    submitLabel: msg("Remove"),
    tone: "danger",
    lead: ({ hasPassword }) =>
      `Enter a verification code to remove this passkey.${hasPassword ? " Your current password is also required." : ""}`,
    code: eitherCode,
    doneMessage: "Passkey removed",
    failureMessage: "Could not complete that action.",
  },
  reveal: {
    title: msg("View recovery codes"),
    submitLabel: msg("View codes"),
    tone: "primary",
    lead({ hasPassword, totpEnabled }) {
      if (!hasPassword) {
        return t("Enter a verification code to view your unused recovery codes.");
      }
      return totpEnabled
        ? t("Enter your current password and a verification code to view your unused recovery codes.")
        : t("Enter your current password to view your unused recovery codes.");
    },
    code({ hasPassword, totpEnabled }) {
      if (totpEnabled) {
        return "authenticator";
      }
      return hasPassword ? null : "recovery-first";
    },
    failureMessage: "Could not show recovery codes.",
  },
};

export const resolveProofAsked = (use: StepUp["use"], account: AccountKind): ProofAsked => ({
  password: account.hasPassword,
  code: STEP_UP_USES[use].code(account),
});

/** Only includes what was asked for. */
export const buildProof = (asked: ProofAsked, typed: { password: string; code: string }): Proof => ({
  ...(asked.password && typed.password !== "" && { currentPassword: typed.password }),
  ...(asked.code && { code: typed.code }),
});

const readFactors = async () => (await window.auth.getAuthMethods()).mfa;

/** The list of recovery codes is empty if the authenticator had been turned on, but the answer with the codes was lost. */
export const enableTotp = (code: string) =>
  makeOnce({
    // Without the code, which is another one after half a minute.
    key: "enable authenticator",
    known: [],
    send: () => window.auth.verifyTotpEnrollment({ code }),
    findMade: async () =>
      (await readFactors()).totpEnabled ? { enabled: true as const, recoveryCodes: [] } : undefined,
  });

/** If a first passkey was stored, but the answer with the recovery codes was lost, their list is empty. */
export const addPasskey = (name: string) =>
  makeOnce({
    key: JSON.stringify(["add passkey", name]),
    known: [],
    send: () => window.auth.registerPasskey(name),
    async findMade(isNew) {
      const { passkeys, totpEnabled } = await readFactors();
      const made = passkeys.find((passkey) => passkey.name === name && isNew(passkey));
      const isFirstFactor = passkeys.length === 1 && !totpEnabled;
      return made && { id: made.id, name, ...(isFirstFactor && { recoveryCodes: [] }) };
    },
  });

/** Resolves to the recovery codes to show, if there are any. */
export async function sendStepUp(stepUp: StepUp, proof: Proof): Promise<readonly string[] | undefined> {
  const withCode = { ...proof, code: proof.code ?? "" };
  switch (stepUp.use) {
    case "regenerate":
      return (await window.auth.regenerateRecoveryCodes(proof)).recoveryCodes;
    case "reveal":
      return (await window.auth.revealRecoveryCodes(proof)).recoveryCodes;
    case "disableTotp":
      await doOnce({
        key: "disable authenticator",
        send: () => window.auth.disableTotp(withCode),
        isDone: async () => !(await readFactors()).totpEnabled,
      });
      return undefined;
    case "removePasskey":
      await doOnce({
        key: stepUp.passkeyId,
        send: () => window.auth.deletePasskey(stepUp.passkeyId, withCode),
        isDone: async () => !(await readFactors()).passkeys.some(({ id }) => id === stepUp.passkeyId),
      });
      return undefined;
  }
}
