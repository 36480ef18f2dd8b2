/*
 * Writes Maja's personal and business notes from a fixed table. Small helpers build the HTML for
 * links, mentions and design files; links and design files are put in when the table is built, but
 * a mention needs an account id and is filled in only while seeding. Maja and Priya must therefore
 * have accounts before the notes are made. Attachments are handed to the file store first, and the
 * note keeps what that returns.
 */
import type { LifeContext } from "@shared/common/life-context";
import { notes } from "../domains/notes";
import { keepFile } from "../files";
import type { Service } from "../state";
import { pastDay } from "./days";
import { findPerson, MAJA, PRIYA } from "./people";

/**
 * One note as written in the table. The fields that every note shares, such as its position, are
 * added on insert.
 */
interface NoteSeed {
  title: string;
  /** When the note was written, counted from today. Only today is certain to be in this week. */
  day: number;
  /**
   * Left out means not pinned.
   */
  pinned?: boolean;
  /** "{priya}" is replaced by a mention of her. */
  bodyHtml: string;
  /**
   * Each pair is spread into the arguments of keepFile after the service, so the name has to come
   * first. The content can be text or raw bytes.
   */
  files?: [name: string, content: string | Uint8Array][];
}

/**
 * Decoded from base64 once, when the module loads, so that the picture is attached as bytes and
 * not as text.
 */
const YARD_MAP = Buffer.from(
  "iVBORw0KGgoAAAANSUhEUgAAAGAAAABACAMAAADS6oI8AAAACVBMVEXW6MiWRig8gkaJyOO1AAAAcklEQVR42u2UwRHAMAjDcPcfuo8ugKHO9XrSACgETBUAwBGuh3T9vkHSqL5jmNU3DMP6iTnMBYoLFBcoPIOeYTPklmG1RX4L7g4qlOT0LbK72L3fu3wjAYYPjKHigiPkv4ltJQ/kgTyQB/LwzzwAALzHDUJKAbtKeQSSAAAAAElFTkSuQmCC",
  "base64",
);

/**
 * The arguments go into the HTML as they are, so a text with special characters has to be written
 * as HTML already.
 */
const link = (href: string, text: string) => `<a target="_blank" rel="noopener noreferrer" href="${href}">${text}</a>`;

/**
 * The id stands in two attributes and the username in both the label and the visible text.
 * Building the markup from the account keeps these in step, whatever id the account was given.
 */
export const mentionOf = ({ id, username }: { id: string; username: string }) =>
  `<span class="mention-text mention-text--clickable" data-type="mention" data-mention-id="${id}" data-id="${id}" data-label="${username}">@${username}</span>`;

/**
 * The name appears twice, as an attribute and as the text inside the element.
 */
const designFile = (fileKey: string, name: string) =>
  `<span data-type="figma-embed" data-figma-url="https://www.figma.com/design/${fileKey}" data-figma-name="${name}">${name}</span>`;

/**
 * The Record type asks for a list under each life context, so a new context does not compile until
 * it has an entry here, even an empty one. The keys are stored as the lifeContext of the notes.
 */
const NOTES: Record<LifeContext, NoteSeed[]> = {
  personal: [
    {
      title: "Elsa’s birthday",
      day: -3,
      pinned: true,
      bodyHtml:
        "<p>Eleven children, two of them with allergies.</p><ul><li>Oat milk, no nuts</li><li>Treasure hunt in the yard</li><li>Pick-up at 5 PM</li></ul>",
    },
    {
      title: "Treasure hunt",
      day: 0,
      bodyHtml:
        '<h2 class="rich-text-align-center">The captain’s chest</h2><p>Five clues, the last one under the pear tree. {priya} lends us her lantern.</p>',
      files: [
        ["yard-map.png", YARD_MAP],
        [
          "clues.txt",
          "Where the bikes sleep\nBehind the rain barrel\nIn the red boot\nOn the swing\nUnder the pear tree\n",
        ],
      ],
    },
    {
      title: "Week at the cabin",
      day: -1,
      bodyHtml: `<p>The ferry leaves at 9:40; see the ${link("https://example.org/ferries", "timetable")}. The key is with the neighbour.</p>`,
    },
    {
      title: "Cardamom buns",
      day: -9,
      bodyHtml: "<p>500 g flour, 2 tbsp cardamom, salt &amp; plenty of butter. Let them rise <em>twice</em>.</p>",
    },
    {
      title: "Books to read",
      day: -14,
      bodyHtml: "<ol><li>The one Ines lent me</li><li>Something short for the train</li></ol>",
    },
    {
      title: "What grandmother said",
      day: -30,
      bodyHtml: "<blockquote><p>Mend it while it is small.</p></blockquote><p>About socks, at the time.</p>",
    },
  ],
  business: [
    {
      title: "Prices for the rental season",
      day: -1,
      pinned: true,
      bodyHtml: [
        "<h2>Cargo bikes</h2><p>12 an hour, 45 a day. Families with a season card <strong>pay half</strong>. The prices hold from the opening weekend until the docks close for the winter.</p>",
        "<ul><li>Helmets and a lock are included</li><li>Child seats cost nothing, but have to be booked</li><li>A bike that comes back late costs the next <em>full</em> hour</li></ul>",
        "<h2>Before we print the list</h2><ol><li>Ask {priya} whether the kiosk can sell season cards</li><li>Check the deposit against the new insurance terms</li>",
        `<li>Put the prices on the ${designFile("kQr7DockSigns03", "Signs for the docks")} and into the ${link("/home/tasks", "open tasks")}</li></ol>`,
      ].join(""),
    },
    {
      title: "Questions for the mechanics",
      day: 0,
      bodyHtml: "<ul><li>Hub gears</li><li>E-bike motors</li><li>A trial repair</li></ul>",
    },
    {
      title: "Fish Market loading bay",
      day: -2,
      bodyHtml: `<p>4.2 m wide, deliveries until 10 AM. The ${link("https://example.org/harbour-rules", "harbour’s rules")} allow two stands.</p>`,
    },
    {
      title: "Call with the helmet supplier",
      day: -8,
      bodyHtml:
        "<p>Volume discount from 40 helmets on. They keep our sizes in stock until <strong>summer</strong>.</p>",
    },
    {
      title: "What customers tell us",
      day: -15,
      bodyHtml: "<blockquote><p>I would rent every week if I could book the evening before.</p></blockquote>",
    },
    {
      title: "How we close the shop",
      day: -24,
      bodyHtml: "<p>Count the till, charge the e-bikes, lock the back door.</p>",
    },
  ],
};

/**
 * Works through both lists in table order. The mention is built once, before the loops, and used
 * for all notes.
 */
export function seedNotes(service: Service): void {
  const place = { owner: findPerson(service, MAJA).id, team: null };
  const mention = mentionOf(findPerson(service, PRIYA));
  for (const [lifeContext, seeds] of Object.entries(NOTES)) {
    for (const { day, bodyHtml, files = [], pinned = false, title } of seeds) {
      const createdAt = pastDay(day, "08:15");
      // The replacement changes only the first "{priya}" in a body, so a second one in the same
      // note would stay as plain text. A note without files gets an empty list of attachments.
      // Both times are the same, so a note looks unedited since the morning it was written.
      notes.insert(service, place, {
        lifeContext,
        title,
        pinned,
        position: 0,
        bodyHtml: bodyHtml.replace("{priya}", mention),
        attachments: files.map((file) => keepFile(service, ...file)),
        createdAt,
        updatedAt: createdAt,
      });
    }
  }
}
