import { NotCloneableError } from "../clone";

type AnyFunction = (this: unknown, ...args: unknown[]) => unknown;

const isFunction = (value: unknown): value is AnyFunction => typeof value === "function";

const messageOf = (failure: unknown): string => {
  const message: unknown =
    typeof failure === "object" && failure !== null ? Reflect.get(failure, "message") : undefined;
  return typeof message === "string"
    ? message
    : "An unknown exception occurred in the isolated context, an error occurred but a valid exception was not thrown.";
};

/** Wraps a function for the other side. If it throws, only the message is passed on. */
function proxyOf(original: AnyFunction): AnyFunction {
  return (...args) => {
    const passed = args.map((arg) => passAcross(arg));
    let answer: unknown;
    try {
      answer = original(...passed);
    } catch (failure) {
      throw new Error(messageOf(failure));
    }
    return passAcross(answer);
  };
}

/**
 * Copies values as Electron's context bridge does: plain values are copied, functions and promises are wrapped, errors
 * only keep their message, and symbols are left out.
 */
export function passAcross(value: unknown, copies = new Map<unknown, unknown>()): unknown {
  if (isFunction(value)) {
    return proxyOf(value);
  }
  if (typeof value === "symbol") {
    return undefined;
  }
  if (typeof value !== "object" || value === null) {
    return value;
  }
  if (copies.has(value)) {
    return copies.get(value);
  }
  if (value instanceof Promise) {
    return value.then(
      (answer) => passAcross(answer),
      (failure) => Promise.reject(passAcross(failure)),
    );
  }
  if (value instanceof Error) {
    return new Error(value.message);
  }
  if (value instanceof Node || value instanceof Blob) {
    return value;
  }
  if (Array.isArray(value)) {
    const list: unknown[] = [];
    copies.set(value, list);
    for (const item of value) {
      list.push(passAcross(item, copies));
    }
    return list;
  }
  if (Object.prototype.toString.call(value) === "[object Object]") {
    const record: Record<string, unknown> = {};
    copies.set(value, record);
    for (const [key, item] of Object.entries(value)) {
      if (typeof item !== "symbol") {
        Object.defineProperty(record, key, {
          value: passAcross(item, copies),
          enumerable: true,
          configurable: true,
          writable: true,
        });
      }
    }
    return record;
  }
  try {
    return structuredClone(value);
  } catch {
    throw new NotCloneableError();
  }
}

function freeze(value: unknown): void {
  if (typeof value !== "object" || value === null || ArrayBuffer.isView(value) || Object.isFrozen(value)) {
    return;
  }
  Object.freeze(value);
  for (const part of Object.values(value)) {
    freeze(part);
  }
}

export const contextBridge = {
  exposeInMainWorld(name: string, api: unknown): void {
    if (Object.hasOwn(globalThis, name)) {
      throw new Error("Cannot bind an API on top of an existing property on the window object");
    }
    const copy = passAcross(api);
    freeze(copy);
    Object.defineProperty(globalThis, name, { value: copy, enumerable: true });
  },
};
