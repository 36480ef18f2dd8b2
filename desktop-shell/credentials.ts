import { readFile } from "node:fs/promises";
import { join } from "node:path";
import type { AsyncEntry, Credential, EntryOptions } from "@napi-rs/keyring";
import { userDataFolder } from "./application";
import { writeWhole } from "./write-whole";

type Keyring = typeof import("@napi-rs/keyring");
type Entry = Pick<AsyncEntry, "getPassword" | "setPassword" | "getSecret" | "setSecret" | "deletePassword">;

let lastChange: Promise<unknown> = Promise.resolve();

const file = () => join(userDataFolder(), "credentials.json");

async function readSecrets(): Promise<Map<string, string>> {
  const text = await readFile(file(), "utf8").catch((failure: NodeJS.ErrnoException) => {
    if (failure.code === "ENOENT") {
      return "{}";
    }
    throw failure;
  });
  const secrets: Record<string, string> = JSON.parse(text);
  return new Map(Object.entries(secrets));
}

/** Makes changes one after another, so that none overwrites another. */
function change<Result>(apply: (secrets: Map<string, string>) => Result): Promise<Result> {
  const changed = lastChange.then(async () => {
    const secrets = await readSecrets();
    const result = apply(secrets);
    writeWhole(file(), Object.fromEntries(secrets));
    return result;
  });
  lastChange = changed.catch(() => {});
  return changed;
}

interface LocalKeyring {
  AsyncEntry: new (service: string, account: string, options?: EntryOptions | null) => Entry;
  findCredentialsAsync(service: string): Promise<Credential[]>;
}

/** The size limit of an entry in Windows. Passwords are stored as UTF-16. */
const WINDOWS_ENTRY_BYTES = 2560;

function checkLength(bytes: number): void {
  if (process.platform === "win32" && bytes > WINDOWS_ENTRY_BYTES) {
    throw new Error(`The secret is longer than the platform's limit of ${WINDOWS_ENTRY_BYTES} bytes`);
  }
}

class FileEntry implements Entry {
  readonly #name: string;

  constructor(service: string, account: string) {
    this.#name = JSON.stringify([service, account]);
  }

  async getPassword(): Promise<string | null> {
    await lastChange;
    return (await readSecrets()).get(this.#name) ?? null;
  }

  async setPassword(password: string): Promise<void> {
    checkLength(password.length * 2);
    await change((secrets) => secrets.set(this.#name, password));
  }

  async getSecret(): Promise<number[] | null> {
    const text = await this.getPassword();
    return text === null ? null : [...Buffer.from(text, "latin1")];
  }

  async setSecret(secret: Uint8Array): Promise<void> {
    checkLength(secret.length);
    await change((secrets) => secrets.set(this.#name, Buffer.from(secret).toString("latin1")));
  }

  deletePassword(): Promise<boolean> {
    return change((secrets) => secrets.delete(this.#name));
  }
}

async function findInFile(service: string): Promise<Credential[]> {
  await lastChange;
  return Array.from(await readSecrets(), ([name, password]) => {
    const [ofService, account]: string[] = JSON.parse(name);
    return ofService === service && account ? [{ account, password }] : [];
  }).flat();
}

/**
 * The keyring for a client with a local service. Uses the system's keyring if there is one, otherwise a file that only
 * the user can read.
 */
export function createLocalKeyring(loadKeyring: () => Keyring): LocalKeyring {
  let answers: Promise<boolean> | null = null;

  async function systemAnswers(): Promise<boolean> {
    try {
      // Chooses the keyring explicitly. Otherwise the kernel's could be used, which is empty after a restart.
      const { AsyncEntry } = loadKeyring();
      await new AsyncEntry("tarnivex-probe", "probe", { linux: { store: "secret-service" } }).getPassword();
      return true;
    } catch {
      return false;
    }
  }

  const usesSystem = () => {
    answers ??= systemAnswers();
    return answers;
  };

  class LocalEntry implements Entry {
    readonly #entry: Promise<Entry>;

    constructor(service: string, account: string, options?: EntryOptions | null) {
      this.#entry = usesSystem().then((system) => {
        const { AsyncEntry } = system ? loadKeyring() : { AsyncEntry: FileEntry };
        return new AsyncEntry(service, account, options);
      });
    }

    getPassword = async () => (await this.#entry).getPassword();
    setPassword = async (password: string) => (await this.#entry).setPassword(password);
    getSecret = async () => (await this.#entry).getSecret();
    setSecret = async (secret: Uint8Array) => (await this.#entry).setSecret(secret);
    deletePassword = async () => (await this.#entry).deletePassword();
  }

  return {
    AsyncEntry: LocalEntry,
    findCredentialsAsync: async (service) =>
      (await usesSystem()) ? loadKeyring().findCredentialsAsync(service) : findInFile(service),
  };
}
