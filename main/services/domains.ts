import { DOMAINS, type ServiceRequests } from "@shared/api/domains";
import type { Domain, Operation } from "@shared/api/operation";
import { REQUEST_NAMES } from "@shared/ipc/request-names";
import { callOperation, readOperation } from "../api/client";
import type { ApiClientConfig } from "../api/request";
import { handleAuthIpc, ipcHandle } from "./handle";
import { holdQuitFor } from "./running-writes";
import { dedupeInflight, forgetInflight } from "./shared-reads";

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
  return holdQuitFor(send().finally(() => forgetInflight(`${domain}:`)));
}

async function answer(domain: keyof ServiceRequests, name: string, config: ApiClientConfig, args: unknown[]) {
  const { operations } = await holdQuitFor<Domain>(DOMAINS[domain]());
  return run(domain, name, readOperation(operations, name), config, args);
}

const isDomain = (name: string): name is keyof ServiceRequests => Object.hasOwn(DOMAINS, name);

export function registerDomains(config: ApiClientConfig): void {
  for (const domain of Object.keys(DOMAINS).filter(isDomain)) {
    for (const [name, answerer] of Object.entries(REQUEST_NAMES[domain])) {
      if (answerer === "service") {
        ipcHandle(`${domain}:${name}`, (...args) => handleAuthIpc(() => answer(domain, name, config, args)));
      }
    }
  }
}
