import type { Protocol } from "devtools-protocol";
import type { DevTools } from "../browser/devtools";

type Commands = Protocol.CommandParameters;

/** One page of the browser, as the debugging protocol reaches it. */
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
