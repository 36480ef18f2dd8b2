import { existsSync, readFileSync } from "node:fs";
import { homedir } from "node:os";
import { dirname, join } from "node:path";
import { scripts } from "./settings";

interface Manifest {
  name: string;
  productName?: string;
  version: string;
}

export interface Application {
  name: string;
  version: string;
  folder: string;
}

function findManifest(folder: string): string | null {
  const file = join(folder, "package.json");
  if (existsSync(file)) {
    return file;
  }
  const parent = dirname(folder);
  return parent === folder ? null : findManifest(parent);
}

let application: Application | null = null;

/**
 * The package of the main script. If the build is outside of the project, the package from which the shell was started.
 */
export function getApplication(): Application {
  if (!application) {
    const file = (scripts.main && findManifest(dirname(scripts.main))) || findManifest(process.cwd());
    if (!file) {
      throw new Error("No package.json tells the application's name and version");
    }
    const { name, productName = name, version }: Manifest = JSON.parse(readFileSync(file, "utf8"));
    application = { name: productName, version, folder: dirname(file) };
  }
  return application;
}

let chosenUserData: string | null = null;

export function setUserDataFolder(folder: string): void {
  chosenUserData = folder;
}

export const userDataFolder = (): string =>
  chosenUserData ?? join(process.env.XDG_CONFIG_HOME || join(homedir(), ".config"), getApplication().name);
