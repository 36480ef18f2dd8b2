import type { Client, Domain, Operation } from "@shared/api/operation";
import { countPlaces, fillPath, writeQuery } from "./path";
import { type ApiClientConfig, apiRequest } from "./request";

/** Sends one operation: the path's values come first, then at most one record. */
export async function callOperation(
  config: ApiClientConfig,
  operation: Operation,
  args: readonly unknown[],
): Promise<unknown> {
  const [method = "", template = ""] = operation.route.split(" ");
  const record = args[countPlaces(template)];
  const body = operation.checked && operation.body ? operation.body.parse(record) : record;
  return apiRequest(config, fillPath(template, args) + (operation.query ? writeQuery(operation.query, record) : ""), {
    method,
    auth: !operation.anonymous,
    ...(operation.body && { body: JSON.stringify(body) }),
    ...(operation.headers && { headers: operation.headers }),
    ...(operation.answer && { schema: operation.answer }),
    ...(operation.suppressUnauthorized && { suppressUnauthorized: true }),
  });
}

/** A domain's operations as functions. */
export function createApiClient<Of extends Domain>(api: Of, config: ApiClientConfig): Client<Of>;
export function createApiClient(api: Domain, config: ApiClientConfig): object {
  return Object.fromEntries(
    Object.entries(api.operations).map(([name, operation]) => [
      name,
      (...args: unknown[]) => callOperation(config, operation, args),
    ]),
  );
}
