import type { Protocol } from "devtools-protocol";
import type { DevTools } from "../browser/devtools";

type Commands = Protocol.CommandParameters;

/** A page of the browser, controlled with the DevTools protocol. */
export class Page {
  constructor(
    readonly devtools: DevTools,
    private readonly session: string,
    readonly target: string,
  ) {}

  send<Method extends keyof Commands>(method: Method, params?: Commands[Method]) {
    return this.devtools.send(method, params, this.session);
  }

  on<Name extends keyof Protocol.Events>(name: Name, listener: (params: Protocol.Events[Name]) => void): void {
    this.devtools.on(name, listener, this.session);
  }
}
