import { randomBytes } from "node:crypto";
import type { IncomingMessage, ServerResponse } from "node:http";
import type { Duplex } from "node:stream";
import { DisconnectReason } from "@livekit/protocol";
import { MEDIA_PATH } from "../addresses";
import { MediaRoom } from "./room";

const TAKE_SEAT_MS = 20_000;
const RETURN_MS = 5000;

/** A user's place in a call. It is kept for a moment when the connection breaks. */
interface Place {
  callId: string;
  userId: string;
  name: string;
  tokens: Set<string>;
  absence: NodeJS.Timeout | undefined;
}

const addressOf = ({ url }: IncomingMessage) => new URL(`http://localhost${url}`);

/** The rooms of the running calls, and who may enter them. */
export class MediaServer {
  /** "off": the service has no calls. "refusing": it gives out tokens, but accepts no connection. */
  mode: "on" | "off" | "refusing" = "on";
  readonly #rooms = new Map<string, MediaRoom>();
  readonly #places = new Set<Place>();

  constructor(readonly onGone: (callId: string, userId: string) => void) {}

  /** Returns a token with which the user can connect to the room of the call. */
  admit(callId: string, userId: string, name: string): string {
    const place = this.#find(callId, userId) ?? { callId, userId, name, tokens: new Set(), absence: undefined };
    const token = randomBytes(24).toString("base64url");
    place.tokens.add(token);
    this.#places.add(place);
    this.#awaitSeat(place, TAKE_SEAT_MS);
    return token;
  }

  seatSilently(callId: string, userId: string, name: string): void {
    this.#roomOf(callId).seat(userId, name);
  }

  dismiss(callId: string, userId: string): void {
    this.#forget((place) => place.callId === callId && place.userId === userId);
    this.#rooms.get(callId)?.dismiss(userId, DisconnectReason.PARTICIPANT_REMOVED);
  }

  /** Cuts the user's connections. The user keeps the place and can connect again. */
  cut(userId: string): void {
    for (const room of this.#rooms.values()) {
      room.dismiss(userId);
    }
  }

  closeRoom(callId: string): void {
    this.#forget((place) => place.callId === callId);
    this.#rooms.get(callId)?.close();
    this.#rooms.delete(callId);
  }

  stop(): void {
    this.#forget(() => true);
    for (const callId of this.#rooms.keys()) {
      this.closeRoom(callId);
    }
  }

  /** Answers the call kit when it asks why a connection was refused. Returns false for any other request. */
  answerValidation(request: IncomingMessage, response: ServerResponse): boolean {
    const isAsked = addressOf(request).pathname === `${MEDIA_PATH}/rtc/validate`;
    if (isAsked) {
      response.writeHead(this.#placeFor(request) ? 200 : 401, { "Access-Control-Allow-Origin": "*" }).end();
    }
    return isAsked;
  }

  async upgrade(request: IncomingMessage, stream: Duplex, head: Buffer): Promise<void> {
    stream.on("error", () => stream.destroy());
    // Only loaded for the first connection, because it loads a native module that most runs never need.
    const { acceptSocket } = await import("./signalling");
    const { pathname, searchParams } = addressOf(request);
    const place = pathname === `${MEDIA_PATH}/rtc` && this.#placeFor(request);
    if (!place) {
      stream.end("HTTP/1.1 401 Unauthorized\r\nConnection: close\r\n\r\n");
      return;
    }
    const { callId, userId: identity, name } = place;
    acceptSocket(request, stream, head, {
      room: this.#roomOf(callId),
      identity,
      name,
      resumes: searchParams.has("reconnect"),
    });
  }

  #placeFor(request: IncomingMessage): Place | undefined {
    const token = addressOf(request).searchParams.get("access_token") ?? "";
    return this.mode === "on" ? [...this.#places].find(({ tokens }) => tokens.has(token)) : undefined;
  }

  #find(callId: string, userId: string): Place | undefined {
    return [...this.#places].find((place) => place.callId === callId && place.userId === userId);
  }

  #forget(test: (place: Place) => boolean): void {
    for (const place of [...this.#places].filter(test)) {
      clearTimeout(place.absence);
      this.#places.delete(place);
    }
  }

  #roomOf(callId: string): MediaRoom {
    const awaitReturn = (userId: string) => {
      const place = this.#find(callId, userId);
      if (place) {
        this.#awaitSeat(place, RETURN_MS);
      }
    };
    const room = this.#rooms.get(callId) ?? new MediaRoom(callId, awaitReturn);
    this.#rooms.set(callId, room);
    return room;
  }

  #awaitSeat(place: Place, ms: number): void {
    const { callId, userId } = place;
    clearTimeout(place.absence);
    place.absence = setTimeout(() => this.#rooms.get(callId)?.find(userId) ?? this.onGone(callId, userId), ms).unref();
  }
}
