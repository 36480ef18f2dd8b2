/**
 * Values of a structured clone, as JSON. Each object is in a list once, so that cycles and shared objects are kept.
 * Within the objects, an array is either the index of an object in that list, or a value that JSON can't express.
 */
export type Clone = { json: unknown } | { root: Slot; objects: Entry[] };
type Slot =
  string | number | boolean | null | [place: number] | [kind: "undefined" | "number" | "bigint", text: string];
type Entry = [kind: string, ...parts: Slot[]];

const VIEWS: Record<string, new (buffer: ArrayBuffer) => ArrayBufferView> = {
  Int8Array,
  Uint8Array,
  Uint8ClampedArray,
  Int16Array,
  Uint16Array,
  Int32Array,
  Uint32Array,
  Float32Array,
  Float64Array,
  BigInt64Array,
  BigUint64Array,
  DataView,
};

const ERRORS: Record<string, ErrorConstructor> = {
  EvalError,
  RangeError,
  ReferenceError,
  SyntaxError,
  TypeError,
  URIError,
};

export class NotCloneableError extends Error {
  constructor() {
    super("An object could not be cloned.");
    this.name = "Error";
  }
}

// Only the page has `toBase64` and `fromBase64`, and only the main process has `Buffer`.
const hasBuffer = typeof Buffer === "function";

const writeBytes = (bytes: Uint8Array): string =>
  hasBuffer ? Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength).toString("base64") : bytes.toBase64();

/** Copies the bytes, because `Buffer` puts small ones into a shared buffer. */
const readBytes = (base64: string): ArrayBuffer =>
  hasBuffer ? new Uint8Array(Buffer.from(base64, "base64")).buffer : Uint8Array.fromBase64(base64).buffer;

const hasJsonWord = (value: number): boolean => Number.isFinite(value) && !Object.is(value, -0);

/** Most messages only contain plain objects. For those, JSON alone is much faster. */
function isJson(value: unknown, seen: Set<object>): boolean {
  switch (typeof value) {
    case "string":
    case "boolean":
      return true;
    case "number":
      return hasJsonWord(value);
    case "object": {
      if (value === null) {
        return true;
      }
      if (seen.has(value)) {
        return false;
      }
      seen.add(value);
      if (Array.isArray(value)) {
        return Array.from(value).every((item) => isJson(item, seen));
      }
      if (Object.getPrototypeOf(value) !== Object.prototype) {
        return false;
      }
      for (const key of Object.keys(value)) {
        if (!isJson(Reflect.get(value, key), seen)) {
          return false;
        }
      }
      return true;
    }
    default:
      return false;
  }
}

export function encode(value: unknown): Clone {
  if (isJson(value, new Set())) {
    return { json: value };
  }
  const objects: Entry[] = [];
  const places = new Map<object, number>();

  function slot(value: unknown): Slot {
    switch (typeof value) {
      case "string":
      case "boolean":
        return value;
      case "number":
        return hasJsonWord(value) ? value : ["number", Object.is(value, -0) ? "-0" : `${value}`];
      case "undefined":
        return ["undefined", ""];
      case "bigint":
        return ["bigint", `${value}`];
      case "object":
        return value === null ? null : [place(value)];
      default:
        throw new NotCloneableError();
    }
  }

  function place(object: object): number {
    const known = places.get(object);
    if (known !== undefined) {
      return known;
    }
    const entry: Entry = [""];
    const index = objects.push(entry) - 1;
    places.set(object, index);
    const [kind, ...parts] = describe(object);
    entry[0] = kind;
    for (const part of parts) {
      entry.push(part);
    }
    return index;
  }

  function describe(object: object): Entry {
    const kind = Object.prototype.toString.call(object).slice(8, -1);
    if (kind === "Object") {
      return [kind, ...Object.entries(object).flatMap(([key, value]) => [key, slot(value)])];
    }
    if (Array.isArray(object) || object instanceof Set) {
      return [kind, ...Array.from(object, slot)];
    }
    if (object instanceof Map) {
      return [kind, ...[...object].flatMap(([key, value]) => [slot(key), slot(value)])];
    }
    if (object instanceof Date) {
      return [kind, slot(object.getTime())];
    }
    if (object instanceof RegExp) {
      return [kind, object.source, object.flags];
    }
    if (object instanceof Error) {
      return [kind, object.name, object.message, object.stack ?? ""];
    }
    if (object instanceof ArrayBuffer) {
      return [kind, writeBytes(new Uint8Array(object))];
    }
    if (ArrayBuffer.isView(object)) {
      // Only contains the bytes of the view, not the whole buffer behind it.
      return [kind, writeBytes(new Uint8Array(object.buffer, object.byteOffset, object.byteLength))];
    }
    throw new NotCloneableError();
  }

  return { root: slot(value), objects };
}

export function decode(clone: Clone): unknown {
  if ("json" in clone) {
    return clone.json;
  }
  const { root, objects } = clone;
  const made = new Map<number, object>();

  function read(slot: Slot | undefined): unknown {
    if (!Array.isArray(slot)) {
      return slot;
    }
    const [kind, text] = slot;
    switch (kind) {
      case "undefined":
        return undefined;
      case "number":
        return Number(text);
      case "bigint":
        return BigInt(text ?? "");
      default:
        return made.get(kind) ?? make(kind);
    }
  }

  /** Registers an object before its fields are read, because they may refer to it. */
  function keep<Made extends object>(place: number, object: Made): Made {
    made.set(place, object);
    return object;
  }

  function make(place: number): object {
    const [kind = "", ...parts] = objects[place] ?? [];
    const [first, second, third] = parts;
    switch (kind) {
      case "Object": {
        const record = keep(place, {});
        for (let index = 0; index < parts.length; index += 2) {
          // Defined instead of assigned, because assigning to a key such as "__proto__" would call a setter.
          const own = { value: read(parts[index + 1]), enumerable: true, configurable: true, writable: true };
          Object.defineProperty(record, String(parts[index]), own);
        }
        return record;
      }
      case "Array": {
        const list = keep<unknown[]>(place, []);
        for (const part of parts) {
          list.push(read(part));
        }
        return list;
      }
      case "Set": {
        const set = keep(place, new Set());
        for (const part of parts) {
          set.add(read(part));
        }
        return set;
      }
      case "Map": {
        const map = keep(place, new Map());
        for (let index = 0; index < parts.length; index += 2) {
          map.set(read(parts[index]), read(parts[index + 1]));
        }
        return map;
      }
      case "Date":
        return keep(place, new Date(Number(read(first))));
      case "RegExp":
        return keep(place, new RegExp(String(first), String(second)));
      case "Error": {
        const error = new (ERRORS[String(first)] ?? Error)(String(second));
        return keep(place, Object.assign(error, { stack: String(third) }));
      }
      case "ArrayBuffer":
        return keep(place, readBytes(String(first)));
      default: {
        const View = VIEWS[kind] ?? Uint8Array;
        return keep(place, new View(readBytes(String(first))));
      }
    }
  }

  return read(root);
}
