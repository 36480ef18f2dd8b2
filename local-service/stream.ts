import type { ServerResponse } from "node:http";
import { syncEventSchema } from "@shared/sync/events";
import type { z } from "zod";

/** Events without a time get the time at which they are sent. */
export const serviceEventSchema = syncEventSchema.partial({ occurredAt: true });
export type ServiceEvent = z.infer<typeof serviceEventSchema>;

/** Clients close a stream on which nothing has arrived for five minutes. */
const KEEP_ALIVE_MS = 25_000;

/** The open event streams by user. */
export class EventStreams {
  readonly #open = new Map<ServerResponse, string>();

  open(userId: string, response: ServerResponse): void {
    // If the answer was delayed, the client may already have left. The timer would then never be stopped.
    if (response.destroyed) {
      return;
    }
    response.writeHead(200, { "Content-Type": "text/event-stream", "Cache-Control": "no-store" });
    response.write(": connected\n\n");
    const keepAlive = setInterval(() => this.#open.has(response) && response.write(": still here\n\n"), KEEP_ALIVE_MS);
    this.#open.set(response, userId);
    response.on("close", () => {
      clearInterval(keepAlive);
      this.#open.delete(response);
    });
  }

  /** Sends an event to the user's clients. Returns the number of streams. */
  send(userId: string, event: ServiceEvent): number {
    const frame = `data: ${JSON.stringify({ occurredAt: new Date().toISOString(), ...event })}\n\n`;
    const receivers = [...this.#open].filter(([, owner]) => owner === userId);
    for (const [response] of receivers) {
      response.write(frame);
    }
    return receivers.length;
  }

  silence(): number {
    const silenced = this.#open.size;
    this.#open.clear();
    return silenced;
  }

  cut(): number {
    const cut = this.#open.size;
    for (const response of [...this.#open.keys()]) {
      response.destroy();
    }
    return cut;
  }
}
