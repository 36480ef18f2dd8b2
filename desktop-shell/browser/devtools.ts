import type { Readable, Writable } from "node:stream";
import type { Protocol } from "devtools-protocol";

type Commands = Protocol.CommandParameters;
type Answers = Protocol.CommandReturnValues;
type Events = Protocol.Events;
type Receive = (params: unknown, session: string | undefined) => void;

interface Message {
  id?: number;
  method?: string;
  params?: unknown;
  result?: unknown;
  error?: { message: string };
  sessionId?: string;
}

/** Declared as a method, so that callbacks for the answer of a single command are accepted as well. */
interface Caller {
  resolve(result: unknown): void;
  reject(reason: Error): void;
}

const MESSAGE_END = 0;

/** Talks to the browser with the DevTools protocol. Messages are JSON texts that end with a zero byte. */
export class DevTools {
  #lastId = 0;
  readonly #waiting = new Map<number, Caller>();
  readonly #listeners = new Map<string, Set<Receive>>();
  // The parts of an incomplete message. Joining them one by one would take seconds for large messages.
  #pieces: Buffer[] = [];

  constructor(
    private readonly output: Writable,
    input: Readable,
  ) {
    input.on("data", (chunk: Buffer) => this.#collect(chunk));
    input.on("close", () => this.#end());
    // Ignored, because the browser can end at any time. Waiting callers are rejected when the input closes.
    output.on("error", () => {});
  }

  send<Method extends keyof Commands>(
    method: Method,
    params?: Commands[Method],
    session?: string,
  ): Promise<Answers[Method]> {
    return new Promise((resolve, reject) => {
      if (!this.output.writable) {
        reject(new Error("The browser has ended"));
        return;
      }
      this.#lastId += 1;
      this.#waiting.set(this.#lastId, { resolve, reject });
      this.output.write(`${JSON.stringify({ id: this.#lastId, method, params, sessionId: session })}\0`);
    });
  }

  /** Without a session, listens to events of the browser itself. */
  on<Name extends keyof Events>(
    name: Name,
    listener: (params: Events[Name], session: string | undefined) => void,
    session?: string,
  ): void;
  on(name: string, listener: Receive, session?: string): void {
    const key = `${session ?? ""} ${name}`;
    this.#listeners.set(key, (this.#listeners.get(key) ?? new Set()).add(listener));
  }

  #collect(chunk: Buffer): void {
    let start = 0;
    for (let end = chunk.indexOf(MESSAGE_END); end !== -1; end = chunk.indexOf(MESSAGE_END, start)) {
      this.#pieces.push(chunk.subarray(start, end));
      const text = Buffer.concat(this.#pieces).toString();
      this.#pieces = [];
      start = end + 1;
      this.#receive(JSON.parse(text));
    }
    this.#pieces.push(chunk.subarray(start));
  }

  #receive({ id, method, params, result, error, sessionId }: Message): void {
    if (id === undefined) {
      for (const listener of this.#listeners.get(`${sessionId ?? ""} ${method}`) ?? []) {
        listener(params, sessionId);
      }
      return;
    }
    const caller = this.#waiting.get(id);
    this.#waiting.delete(id);
    if (error) {
      caller?.reject(new Error(error.message));
    } else {
      caller?.resolve(result);
    }
  }

  #end(): void {
    for (const { reject } of this.#waiting.values()) {
      reject(new Error("The browser has ended"));
    }
    this.#waiting.clear();
  }
}
