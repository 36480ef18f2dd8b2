import type { ServerResponse } from "node:http";
import { syncEventSchema } from "@shared/sync/events";
import type { z } from "zod";

/** An event that doesn't say when it occurred does so when it is sent. */
export const serviceEventSchema = syncEventSchema.partial({ occurredAt: true });
export type ServiceEvent = z.infer<typeof serviceEventSchema>;

/** Clients give a silent stream up after five minutes. */
const KEEP_ALIVE_MS = 25_000;

/** The open event streams by user. */
export class EventStreams {
  readonly #open = new Map<ServerResponse, string>();

  open(userId: string, response: ServerResponse): void {
    // After a delay there may be nobody left, and nothing would end the timer.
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

  /** Answers how many streams it went to. */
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
