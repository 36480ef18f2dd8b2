/*
 * Turns short descriptions of support conversations into stored tickets, and adds one report that
 * has already been dealt with. `sowTickets` does the conversion for the list here and for other
 * seeds that pass their own. Days are counted from today, so the conversations keep their age
 * whenever the seed runs. Each writer is looked up by email and must exist beforehand.
 */
import type { SupportTicketDetailTicket, SupportTicketMessage } from "@shared/support/tickets";
import { supportTickets } from "../domains/support";
import { reports } from "../domains/trust-safety";
import { keepFile, shareFile } from "../files";
import { newId } from "../ids";
import type { Service } from "../state";
import { pastDay } from "./days";
import { findPerson, MAJA, TOMAS } from "./people";

export interface SeedTicket extends Pick<SupportTicketDetailTicket, "subject" | "category" | "status"> {
  /**
   * Oldest message first. Days before today are negative: -2 with "09:40" is the day before
   * yesterday at that time.
   */
  messages: [author: SupportTicketMessage["authorKind"], daysFromToday: number, time: string, body: string][];
  /**
   * Text of a log file that is attached to the first message. Without it, or with an empty text,
   * the ticket has no attachment.
   */
  log?: string;
  /** Who wrote the ticket. While a ticket is open, its writer sees it beside every page. */
  writer: string;
}

const TICKETS: readonly SeedTicket[] = [
  {
    subject: "Two accounts after changing my email address",
    category: "account",
    status: "closed",
    writer: MAJA,
    messages: [
      ["user", -41, "10:05", "I changed my address last week and now I can’t tell which account my tasks are in."],
      [
        "staff",
        -41,
        "14:30",
        "Both addresses lead to the same account, and all your tasks are there. The old one ends in 30 days.",
      ],
      ["user", -40, "08:50", "Found everything. Thank you for the quick help!"],
    ],
  },
  {
    subject: "Reminders arrive an hour late",
    category: "bugs",
    status: "awaiting_user",
    writer: TOMAS,
    log: "Reminder planned for 13:00, shown at 14:00\n",
    messages: [
      [
        "user",
        -2,
        "09:40",
        "Since the clocks changed, every reminder comes an hour after the time I set. Priya sees it too.",
      ],
      ["staff", -1, "11:15", "We found the cause and are testing a fix. Which time zone does your profile show?"],
    ],
  },
];

/**
 * Places a record with one person and outside any team.
 */
const of = (service: Service, email: string) => ({ owner: findPerson(service, email).id, team: null });

export function sowTickets(service: Service, tickets: readonly SeedTicket[]): void {
  // `log` and `writer` aren't fields of the stored ticket, and `messages` is replaced by the built
  // thread. What remains in `ticket` is its subject, category and status.
  for (const { log, messages, writer, ...ticket } of tickets) {
    // The file is kept first and then shared, since `shareFile` works on what `keepFile` returns.
    const thread = messages.map(([authorKind, day, time, body], index) => ({
      id: newId(),
      body,
      authorKind,
      createdAt: pastDay(day, time),
      attachments: log && index === 0 ? [shareFile(service, keepFile(service, "tarnivex.log", log))] : [],
    }));
    // The ticket about late reminders is thus created on day -2 at 09:40 and updated on day -1 at
    // 11:15. Without messages both dates are undefined.
    const [createdAt, updatedAt] = [thread[0]?.createdAt, thread.at(-1)?.createdAt];
    supportTickets.insert(service, of(service, writer), { ...ticket, messages: thread, createdAt, updatedAt });
  }
}

export function seedSupport(service: Service): void {
  sowTickets(service, TICKETS);
  // Its update is dated a day after its creation, which fits a report on which action was taken.
  reports.insert(service, of(service, MAJA), {
    subjectType: "team",
    subjectId: newId(),
    subjectLabel: "Free e-bikes today",
    reason: "spam",
    status: "action_taken",
    createdAt: pastDay(-17, "12:20"),
    updatedAt: pastDay(-16, "09:05"),
  });
}
