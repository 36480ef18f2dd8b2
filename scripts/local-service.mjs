// Starts the local service and waits until it listens.
import { fork } from "node:child_process";
import { join } from "node:path";
import { createInterface } from "node:readline";

/** @typedef {{ email: string, username: string, password: string }} SignIn */

/** @returns {Promise<{ child: import("node:child_process").ChildProcess, apiBaseUrl: string, user: SignIn, others: SignIn[] }>} */
export function startLocalService(buildFolder, args) {
  const child = fork(join(buildFolder, "service/service.cjs"), args, { stdio: ["ignore", "pipe", "inherit", "ipc"] });
  return new Promise((resolve, reject) => {
    child.once("exit", (code) => reject(new Error(`The local service ended with code ${code} before it listened.`)));
    createInterface({ input: child.stdout }).once("line", (line) => resolve({ child, ...JSON.parse(line) }));
  });
}
