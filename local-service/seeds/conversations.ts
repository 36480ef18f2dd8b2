/*
 * Writes a channel history that shows each form a message can take. Thirteen days of small talk
 * are computed from two repeating lists, and the day after them holds the special messages:
 * markup, files, a drive link, app links and a reply to a deleted message. All of them go through
 * `post`, which works out the author, the mentions and the id. The read marks come last, since
 * they point at the newest message of each channel.
 */
import { APP_LINK_ORIGIN, buildTeamChannelCallHref, buildTeamChannelMessageHref } from "@shared/links/routes";
import { messagesOf, readMarkOf } from "../domains/team-channels";
import { channels, messages, readMarks, type StoredMessage } from "../domains/team-records";
import { keepFile } from "../files";
import { idAt, newId } from "../ids";
import { mentionsIn } from "../mentions";
import type { Service } from "../state";
import { BLANK_PAGE } from "./blank-page";
import { pastDay } from "./days";
import { drawStripes } from "./drawn-picture";
import { findPerson, findTeamNamed, JONAS, MAJA, PRIYA, SPRING_LAUNCH, TOMAS } from "./people";

/**
 * Seven authors against thirteen texts: the lists have no common factor, so the same place in both
 * meets again only after 91 messages. Changing either length changes how soon the talk repeats.
 */
const PEOPLE = [PRIYA, JONAS, JONAS, MAJA, TOMAS, PRIYA, MAJA];

const CHATTER = [
  "Morning, all. The kiosk is open.",
  "Two city bikes came back with flat tyres, they're on the left stand.",
  "Thanks, I'll take them before lunch.",
  "Does anybody know where the small torque wrench went?",
  "Second drawer, behind the brake pads.",
  "A group of twelve asked about Saturday. Do we have enough helmets in the small sizes, or shall I borrow some?",
  "We have nine. I'll order more.",
  "The card reader needed a restart again.",
  "Rain from three o'clock, so the covers go on early.",
  "The ferry office says we may hang our poster by the ticket window.",
  "Good news!",
  "I'm at the Fish Market dock for an hour, call if it gets busy.",
  "The till is counted and the shutters are down.",
];

/**
 * The position of a text sets its author and its hour, from 9:15 for the first to 13:15 for the
 * fifth. Keep the first one first, because a later message links to it.
 */
const FORMS = [
  "# Opening weekend\n## Saturday\n### Before nine\n- Unlock the docks\n- Pump every tyre\n1. Fish Market\n2. Ferry landing\n-# Times may still change",
  "The price is **12 a day**, *not* ~~15~~, and __children ride free__. The code of the key safe is in `keys.txt`.",
  "> Could the docks be painted in the harbour's blue?\nThe city asked. The colour we chose: ||harbour blue, of course||",
  "The rate, as the till works it out:\n```js\nconst price = (hours) => Math.min(hours * 3, 12);\n```",
  "The council's notice is at https://example.org/harbour/notices/2041 and @maja has a copy.",
];

/**
 * This includes the last day, which is kept for the special messages, so the small talk fills 13
 * days, from -17 to -5.
 */
const DAYS = 14;
const A_DAY = 21;
/** The last day with messages from this seed. The messages that the channel had before are newer. */
const LAST_DAY = -4;

/** Fills #general with two weeks of all kinds of messages, adds some beside a call, and marks what was read. */
export function seedConversations(service: Service): void {
  const team = findTeamNamed(service, SPRING_LAUNCH).id;
  const channelNamed = (name: string) =>
    channels.all(service).find((row) => row.team === team && row.record.name === name)?.record.id;
  const [general, plan, standup] = ["general", "launch-plan", "standup"].map(channelNamed);
  // Without all three channels nothing is posted, not even in those that were found.
  if (!general || !plan || !standup) {
    return;
  }

  // `more` is spread last, so it can add fields or replace the computed ones. The stored message
  // is returned because later posts need its id.
  function post(channelId: string, by: string, createdAt: string, text: string, more: Partial<StoredMessage> = {}) {
    const authorId = findPerson(service, by).id;
    const mentions = mentionsIn(service, team, text);
    const draft = { id: idAt(createdAt), channelId, authorId, text, createdAt, mentions, ...more };
    return messages.insert(service, { owner: authorId, team }, draft);
  }

  for (let count = 0; count < (DAYS - 1) * A_DAY; count += 1) {
    // Messages come in groups of three, two minutes apart, with 80 minutes from one group to the
    // next. Number 4 of a day gives 480 + 80 + 2 = 562 minutes, which is 9:22, and the last,
    // number 20, comes at 16:04.
    const minutes = 8 * 60 + Math.floor((count % A_DAY) / 3) * 80 + (count % 3) * 2;
    // The parts need no leading zeros, because `inDays` turns them into numbers: "8:0" is eight
    // o'clock.
    const at = pastDay(LAST_DAY - DAYS + 1 + Math.floor(count / A_DAY), `${Math.floor(minutes / 60)}:${minutes % 60}`);
    post(general, PEOPLE[count % PEOPLE.length] ?? MAJA, at, CHATTER[count % CHATTER.length] ?? "");
  }

  const at = (time: string) => pastDay(LAST_DAY, time);
  const [schedule] = FORMS.map((text, index) => {
    const createdAt = at(`${9 + index}:15`);
    return post(general, PEOPLE[index] ?? MAJA, createdAt, text, { pinnedAt: createdAt });
  });
  post(general, TOMAS, at("14:00"), "The paint for the docks, and the permit.", {
    attachments: [
      keepFile(service, "dock-paint.png", drawStripes(480, 320), at("14:00")),
      keepFile(service, "dock-permit.pdf", BLANK_PAGE, at("14:00")),
    ],
  });
  const budget = { externalId: "launch-budget", name: "Launch budget", mimeType: "text/csv" };
  post(general, MAJA, at("14:20"), "The budget is up to date.", {
    driveLinks: [
      {
        ...budget,
        id: newId(),
        kind: "google_drive",
        webViewLink: "https://docs.google.com/spreadsheets/d/launch-budget",
      },
    ],
  });
  post(general, PRIYA, at("15:00"), APP_LINK_ORIGIN + buildTeamChannelCallHref(team, standup));
  // `schedule` is the first of the pinned texts, so this link leads to an older message in the
  // same channel.
  post(general, JONAS, at("15:30"), APP_LINK_ORIGIN + buildTeamChannelMessageHref(team, general, schedule?.id));
  const withdrawn = post(general, TOMAS, at("16:00"), "Is the van free?", { deletedAt: at("16:10") });
  // The reply is from 16:05 and the deletion from 16:10, so the question was still there when
  // Jonas answered.
  post(general, JONAS, at("16:05"), "Yes, from four.", { replyToMessageId: withdrawn.id });

  post(standup, JONAS, pastDay(-1, "9:01"), "Two minutes, I'm washing my hands.");
  post(standup, PRIYA, pastDay(-1, "9:06"), "Notes: docks on Thursday, posters on Friday.");

  // The chat beside a call doesn't mark messages as read, so Maja would always see them as unread.
  for (const channelId of [general, plan, standup]) {
    // This is undefined for an empty channel, which then gets no marks.
    const messageId = messagesOf(service, channelId).at(-1)?.id;
    for (const { id: owner } of [MAJA, PRIYA, JONAS, TOMAS].map((email) => findPerson(service, email))) {
      // A mark that already exists is kept as it is.
      if (messageId && !readMarkOf(service, channelId, owner)) {
        readMarks.insert(service, { owner, team }, { channelId, messageId, readAt: pastDay(0, "09:45") });
      }
    }
  }
}
