import type { Member } from "./access";
import type { InterferenceRequest, Mail, SeenRequest } from "./controls";
import { MediaServer } from "./media/media-server";
import { Store } from "./store";
import { EventStreams } from "./stream";

export interface ServiceOptions {
  /** Where to store the data. Without a file, it is lost when the service stops. */
  file?: string | null;
  accessSeconds?: number;
}

/** What the state needs of the domains. They import it, so it can't import them. */
interface FromDomains {
  peopleOf: (service: Service, teamId: string) => readonly Member[];
  markLeft: (service: Service, callId: string, userId: string) => void;
}

/** The state of a running service. */
export class Service {
  readonly store: Store;
  readonly accessSeconds: number;
  readonly streams = new EventStreams();
  readonly media: MediaServer;
  readonly membersOf: (teamId: string) => readonly Member[];
  readonly mails: Mail[] = [];
  readonly seen: SeenRequest[] = [];
  /** Functions that continue the requests held back by the control `interfere`. */
  readonly held: (() => void)[] = [];
  interferences: InterferenceRequest[] = [];

  constructor({ file = null, accessSeconds = 900 }: ServiceOptions, { peopleOf, markLeft }: FromDomains) {
    this.store = new Store(file);
    this.accessSeconds = accessSeconds;
    this.media = new MediaServer((callId, userId) => markLeft(this, callId, userId));
    this.membersOf = (teamId) => peopleOf(this, teamId);
  }
}
