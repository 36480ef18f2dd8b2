import { randomBytes } from "node:crypto";
import {
  DisconnectReason,
  ParticipantInfo,
  ParticipantInfo_State,
  type SignalResponse,
  type TrackInfo,
} from "@livekit/protocol";

const SPEAKERS_EVERY_MS = 200;
const SPEAKING_LEVEL = 0.02;
const SPEAKING_HELD_MS = 600;

export type Signal = NonNullable<NonNullable<ConstructorParameters<typeof SignalResponse>[0]>["message"]>;

export const newSid = (prefix: "PA" | "TR" | "RM"): string => `${prefix}_${randomBytes(6).toString("hex")}`;

/** A track that somebody sends into the room. */
export interface Publication {
  info: TrackInfo;
  seatSid: string;
  viewers: Set<(packet: Buffer) => void>;
  isEnded: boolean;
  requestKeyframe(): void;
}

/** The connection to a participant's client. */
export interface Link {
  send(signal: Signal): void;
  subscribe(publication: Publication): void;
  /** If there is no reason, the connection breaks as in a failing network. */
  close(reason?: DisconnectReason): void;
}

export interface Seat {
  info: ParticipantInfo;
  /** Undefined for participants whom a test has added with `addSilentSeats`. */
  link: Link | undefined;
  publications: Set<Publication>;
  loud: { level: number; until: number };
  isSpeaking: boolean;
}

/** The participants of one call and what they send. Everybody receives what all others send. */
export class MediaRoom {
  readonly #sid = newSid("RM");
  /** The participants by their identity, which is the user's id. */
  readonly #seats = new Map<string, Seat>();
  readonly #speakersTimer = setInterval(() => this.#tellSpeakers(), SPEAKERS_EVERY_MS).unref();

  constructor(
    readonly name: string,
    readonly onSeatFreed: (identity: string) => void,
  ) {}

  find(identity: string): Seat | undefined {
    return this.#seats.get(identity);
  }

  seat(identity: string, name: string, link?: Link): Seat {
    this.dismiss(identity, DisconnectReason.DUPLICATE_IDENTITY);
    const others = [...this.#seats.values()];
    const info = new ParticipantInfo({
      sid: newSid("PA"),
      identity,
      name,
      state: ParticipantInfo_State.ACTIVE,
      joinedAt: BigInt(Math.floor(Date.now() / 1000)),
      permission: { canSubscribe: true, canPublish: true, canPublishData: true },
    });
    const seat: Seat = { info, link, publications: new Set(), loud: { level: 0, until: 0 }, isSpeaking: false };
    link?.send({
      case: "join",
      value: {
        room: { sid: this.#sid, name: this.name },
        participant: info,
        otherParticipants: others.map((other) => other.info),
        subscriberPrimary: true,
        pingInterval: 5,
        pingTimeout: 15,
        serverInfo: { version: "1.8.0", protocol: 15 },
        enabledPublishCodecs: [{ mime: "audio/opus" }, { mime: "video/VP8" }],
      },
    });
    this.announce(seat);
    this.#seats.set(identity, seat);
    for (const publication of others.flatMap((other) => [...other.publications])) {
      link?.subscribe(publication);
    }
    return seat;
  }

  /** Removes a participant whose client has left or lost its connection. */
  free(seat: Seat): void {
    const { identity } = seat.info;
    if (this.#seats.get(identity) !== seat) {
      return;
    }
    this.#seats.delete(identity);
    for (const publication of seat.publications) {
      publication.isEnded = true;
    }
    seat.info.state = ParticipantInfo_State.DISCONNECTED;
    this.announce(seat);
    this.onSeatFreed(identity);
  }

  dismiss(identity: string, reason?: DisconnectReason): void {
    const seat = this.#seats.get(identity);
    if (seat) {
      seat.link?.close(reason);
      this.free(seat);
    }
  }

  publish(seat: Seat, publication: Publication): void {
    // A track can still arrive after its sender has left. The others' call kits would complain about it.
    if (this.#seats.get(seat.info.identity) !== seat) {
      return;
    }
    seat.publications.add(publication);
    // Announced first, because the call kit ignores tracks that it doesn't know yet.
    this.announce(seat);
    for (const other of this.#seats.values()) {
      if (other !== seat) {
        other.link?.subscribe(publication);
      }
    }
  }

  unpublish(seat: Seat, publication: Publication): void {
    publication.isEnded = true;
    seat.publications.delete(publication);
    this.announce(seat);
  }

  /** Sends the current state of a participant to everybody. */
  announce(seat: Seat): void {
    seat.info.version += 1;
    seat.info.tracks = Array.from(seat.publications, ({ info }) => info);
    this.#tellAll({ case: "update", value: { participants: [seat.info] } });
  }

  hear(seat: Seat, level: number): void {
    if (level > SPEAKING_LEVEL) {
      seat.loud = { level, until: Date.now() + SPEAKING_HELD_MS };
    }
  }

  close(): void {
    clearInterval(this.#speakersTimer);
    for (const { link } of this.#seats.values()) {
      link?.close(DisconnectReason.ROOM_DELETED);
    }
    this.#seats.clear();
  }

  /** Repeats who is speaking, because somebody who has just joined doesn't know it yet. */
  #tellSpeakers(): void {
    const now = Date.now();
    const speakers = [...this.#seats.values()].flatMap((seat) => {
      const [was, active] = [seat.isSpeaking, seat.loud.until > now];
      seat.isSpeaking = active;
      return was || active ? [{ sid: seat.info.sid, active, level: active ? seat.loud.level : 0 }] : [];
    });
    if (speakers.length > 0) {
      this.#tellAll({ case: "speakersChanged", value: { speakers } });
    }
  }

  #tellAll(signal: Signal): void {
    for (const { link } of this.#seats.values()) {
      link?.send(signal);
    }
  }
}
