import type { Client, Domain, Operation } from "@shared/api/operation";
import { extractCode } from "@shared/errors/read-error";
import { buildSearchParams, countPlaces, fillPath } from "./path";
import { type ApiClientConfig, apiRequest } from "./request";

function writeBody(record: unknown): string | FormData {
  if (!(record instanceof File)) {
    return JSON.stringify(record);
  }
  const form = new FormData();
  form.append("file", record);
  return form;
}

/** Sends one operation. The first arguments fill the path's places, the last may be the body or the query. */
export async function callOperation(
  config: ApiClientConfig,
  operation: Operation,
  args: readonly unknown[],
): Promise<unknown> {
  const [method = "", template = ""] = operation.route.split(" ");
  const values = args.slice(countPlaces(template));
  const given = operation.field
    ? Object.fromEntries([operation.field].flat().map((name, index) => [name, values[index]]))
    : (values[0] ?? {});
  const schema = operation.checked && (operation.body ?? operation.query);
  const checked = schema ? schema.parse(given) : given;
  const record = operation.prepare ? operation.prepare(checked) : checked;
  const sent = apiRequest(
    config,
    fillPath(template, args) + (operation.query ? buildSearchParams(operation.query, record) : ""),
    {
      method,
      auth: !operation.anonymous,
      ...((operation.body || operation.emptyBody) && { body: writeBody(record) }),
      ...(operation.headers && { headers: operation.headers }),
      ...(operation.answer && { schema: operation.answer }),
      ...(operation.suppressUnauthorized && { suppressUnauthorized: true }),
    },
  );
  const { gone } = operation;
  return gone ? sent.catch((failure) => passOver(failure, [gone].flat())) : sent;
}

function passOver(failure: unknown, codes: readonly string[]): void {
  if (!codes.includes(extractCode(failure) ?? "")) {
    throw failure;
  }
}

/** Makes a function for each operation of a domain. */
export function createApiClient<Of extends Domain>(api: Of, config: ApiClientConfig): Client<Of>;
export function createApiClient(api: Domain, config: ApiClientConfig): object {
  return Object.fromEntries(
    Object.entries(api.operations).map(([name, operation]) => [
      name,
      (...args: unknown[]) => callOperation(config, operation, args),
    ]),
  );
}

/** Loads the domain's table with the first request, because building all schemas would slow down every start. */
export function createLazyApiClient<Of extends Domain>(load: () => Promise<Of>, config: ApiClientConfig): Client<Of>;
export function createLazyApiClient(load: () => Promise<Domain>, config: ApiClientConfig): object {
  const call = async (name: string, args: unknown[]) => {
    const { operations } = await load();
    return callOperation(config, readOperation(operations, name), args);
  };
  return new Proxy(
    {},
    {
      get:
        (_client, name) =>
        (...args: unknown[]) =>
          call(String(name), args),
    },
  );
}

export function readOperation(operations: Domain["operations"], name: string): Operation {
  const operation = operations[name];
  if (!operation) {
    throw new Error(`The service has no operation ${name} here`);
  }
  return operation;
}
