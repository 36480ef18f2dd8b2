import type { IpcRenderer } from "electron";
import { decode, encode } from "../clone";
import type { FromPage, ToPage } from "../messages";
import type { Part } from "../part";

/** Declared as a method, so that listeners for Electron's complete event type are accepted. */
interface Listener {
  run(event: object, ...args: unknown[]): void;
}

export function createIpcRenderer(tell: (message: FromPage) => void) {
  let lastCall = 0;
  const calls = new Map<string, { resolve: (answer: unknown) => void; reject: (reason: Error) => void }>();
  const files = new Map<string, File>();
  const listeners = new Map<string, Listener["run"][]>();

  function call(write: (id: string) => FromPage): Promise<unknown> {
    lastCall += 1;
    // Contains the document's start time, so that answers for a previous document are ignored.
    const id = `${performance.timeOrigin}:${lastCall}`;
    return new Promise((resolve, reject) => {
      calls.set(id, { resolve, reject });
      tell(write(id));
    });
  }

  const ipcRenderer = {
    async invoke(channel: string, ...args: unknown[]): Promise<unknown> {
      const passed = encode(args);
      return call((id) => ({ type: "invoke", id, channel, args: passed }));
    },
    send(channel: string, ...args: unknown[]): void {
      tell({ type: "send", channel, args: encode(args) });
    },
    on(channel: string, listener: (event: never, ...args: never[]) => void): void {
      listeners.set(channel, [...(listeners.get(channel) ?? []), listener]);
    },
    emit(channel: string, event: object, ...args: unknown[]): void {
      for (const listener of listeners.get(channel) ?? []) {
        listener(event, ...args);
      }
    },
    removeListener(channel: string, listener: (event: never, ...args: never[]) => void): void {
      const left = listeners.get(channel) ?? [];
      const last = left.lastIndexOf(listener);
      listeners.set(
        channel,
        left.filter((_, index) => index !== last),
      );
    },
  };
  ipcRenderer satisfies Part<IpcRenderer, "invoke" | "on" | "removeListener" | "send">;

  const webUtils = {
    /** Unlike in Electron, this returns a promise, because the browser has to be asked. */
    async getPathForFile(file: File): Promise<unknown> {
      return call((id) => {
        files.set(id, file);
        return { type: "locate", id };
      });
    },
  };

  function push(channel: string, args: unknown): void {
    for (const listener of listeners.get(channel) ?? []) {
      try {
        listener({ sender: ipcRenderer }, ...(Array.isArray(args) ? args : []));
      } catch (failure) {
        // An error in one listener must not stop the others.
        reportError(failure);
      }
    }
  }

  function receive(message: ToPage): File | undefined {
    if (message.type === "push") {
      push(message.channel, decode(message.args));
      return;
    }
    const { id } = message;
    if (message.type === "file") {
      const file = files.get(id);
      files.delete(id);
      return file;
    }
    const waiting = calls.get(id);
    calls.delete(id);
    if (message.type === "answer") {
      waiting?.resolve(decode(message.value));
    } else {
      waiting?.reject(new Error(message.message));
    }
  }

  return { ipcRenderer, webUtils, receive };
}
