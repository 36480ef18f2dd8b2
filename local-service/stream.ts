import type { ServerResponse } from "node:http";
import type { LifeContext } from "@shared/common/life-context";

/** Says what changed, never the change itself. */
export interface ServiceEvent {
  type: `${string}.${"changed" | "updated" | "deleted"}`;
  teamId?: string;
  lifeContext?: LifeContext;
  [qualifier: string]: unknown;
}

/** Clients give a silent stream up after five minutes. */
const KEEP_ALIVE_MS = 25_000;

/** The open event streams by user. */
export class EventStreams {
  readonly #open = new Map<ServerResponse, string>();

  open(userId: string, response: ServerResponse): void {
    response.writeHead(200, { "Content-Type": "text/event-stream", "Cache-Control": "no-store" });
    response.write(": connected\n\n");
    const keepAlive = setInterval(() => response.write(": still here\n\n"), KEEP_ALIVE_MS);
    this.#open.set(response, userId);
    response.on("close", () => {
      clearInterval(keepAlive);
      this.#open.delete(response);
    });
  }

  /** Answers how many streams it went to. */
  send(userId: string, event: ServiceEvent): number {
    const frame = `data: ${JSON.stringify({ occurredAt: new Date().toISOString(), ...event })}\n\n`;
    const receivers = [...this.#open].filter(([, owner]) => owner === userId);
    for (const [response] of receivers) {
      response.write(frame);
    }
    return receivers.length;
  }

  cut(): number {
    const cut = this.#open.size;
    for (const response of [...this.#open.keys()]) {
      response.destroy();
    }
    return cut;
  }
}
