import type { Domain, Operation } from "@shared/api/operation";
import { tasksApi } from "@shared/api/tasks";
import { callOperation } from "../api/client";
import type { ApiClientConfig } from "../api/request";
import { handleAuthIpc, ipcHandle } from "./handle";
import { dedupeInflight, forgetInflight } from "./shared-reads";

/** Every domain whose requests go to the service as they are. */
const DOMAINS: readonly Domain[] = [tasksApi];

const keyOf = (channel: string, args: readonly unknown[]) =>
  [channel, ...args.map((arg) => (typeof arg === "string" ? arg : JSON.stringify(arg ?? {})))].join(":");

async function run(domain: string, name: string, operation: Operation, config: ApiClientConfig, args: unknown[]) {
  const send = () => callOperation(config, operation, args);
  if (operation.shared) {
    return dedupeInflight(keyOf(`${domain}:${name}`, args), send);
  }
  if (operation.route.startsWith("GET ")) {
    return send();
  }
  return send().finally(() => forgetInflight(`${domain}:`));
}

export function registerDomains(config: ApiClientConfig): void {
  for (const { name: domain, operations } of DOMAINS) {
    for (const [name, operation] of Object.entries(operations)) {
      ipcHandle(`${domain}:${name}`, (...args) => handleAuthIpc(() => run(domain, name, operation, config, args)));
    }
  }
}
