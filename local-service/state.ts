import type { Member } from "./access";
import type { InterferenceRequest, Mail, SeenRequest } from "./controls";
import { endCallsOfEarlierRun, markLeft } from "./domains/team-calls";
import { peopleOf } from "./domains/team-people";
import { MediaServer } from "./media/media-server";
import { sowSeeds } from "./seeds";
import { Store } from "./store";
import { EventStreams } from "./stream";

export interface ServiceOptions {
  /** Where to store the data. Without a file, it is lost when the service stops. */
  file?: string | null;
  /** "empty" creates the users and their team, but no content. */
  seed?: "full" | "empty";
  accessSeconds?: number;
}

/** The state of a running service. */
export class Service {
  readonly store: Store;
  readonly accessSeconds: number;
  readonly streams = new EventStreams();
  readonly media = new MediaServer((callId, userId) => markLeft(this, callId, userId));
  readonly mails: Mail[] = [];
  readonly seen: SeenRequest[] = [];
  /** Functions that continue the requests held back by the control `interfere`. */
  readonly held: (() => void)[] = [];
  interferences: InterferenceRequest[] = [];

  constructor({ file = null, seed = "full", accessSeconds = 900 }: ServiceOptions) {
    this.store = new Store(file);
    this.accessSeconds = accessSeconds;
    sowSeeds(this, seed);
    endCallsOfEarlierRun(this);
  }

  membersOf(teamId: string): readonly Member[] {
    return peopleOf(this, teamId);
  }
}
