/*
 * Adds support tickets, content reports, a blocked account and details of a user with a second
 * factor, so that the settings have something to show. Tickets go through `sowTickets`, while the
 * other records are inserted directly. The account for `ELIN` and its recovery codes must exist
 * already, so `seedSecondFactor` has to run before this.
 */
import type { ContentReport } from "@shared/support/reports";
import { accounts } from "../accounts";
import { blocks, reports } from "../domains/trust-safety";
import { newId } from "../ids";
import type { Service } from "../state";
import { pastDay } from "./days";
import { drawStripes } from "./drawn-picture";
import { findPerson, MAJA, TOMAS } from "./people";
import { ELIN } from "./second-factor";
import { type SeedTicket, sowTickets } from "./support";

/**
 * Within a ticket the messages run from oldest to newest, because `sowTickets` takes the ticket's
 * own dates from the first and the last one.
 */
const TICKETS: readonly SeedTicket[] = [
  {
    subject: "Invoice with our VAT number",
    category: "billing",
    status: "closed",
    writer: MAJA,
    messages: [
      ["user", -88, "09:12", "Could the invoices carry the VAT number of Harbour Cycles from now on?"],
      ["staff", -88, "11:40", "Done. The last three invoices were issued again with it."],
    ],
  },
  {
    subject: "Week numbers in the calendar",
    category: "feature_request",
    status: "closed",
    writer: MAJA,
    messages: [
      ["user", -63, "16:20", "Our suppliers plan by week number. Could the month view show them?"],
      ["staff", -62, "08:45", "Thank you. We have passed this on to the people who build the calendar."],
    ],
  },
  {
    subject: "Charged twice in one month",
    category: "billing",
    status: "escalated",
    writer: TOMAS,
    messages: [
      ["user", -9, "18:02", "My card shows two charges of the same amount on the same day."],
      ["staff", -8, "09:30", "We see both, and have asked our billing team to refund one."],
    ],
  },
  {
    subject: "The verification email never arrives",
    category: "account",
    status: "awaiting_staff",
    writer: TOMAS,
    messages: [
      ["user", -6, "07:55", "I asked for the verification email three times and got none."],
      ["staff", -5, "10:10", "Could you look into your spam folder?"],
      ["user", -5, "12:34", "It isn't there either."],
    ],
  },
];

/**
 * Each report has a different status. The order matters too, since the index of a report decides
 * its date.
 */
const REPORTS: readonly Pick<ContentReport, "subjectType" | "subjectLabel" | "reason" | "status">[] = [
  { subjectType: "task_comment", subjectLabel: "Comment on “Order the docks”", reason: "other", status: "dismissed" },
  { subjectType: "user_profile", subjectLabel: "harbour_cyc1es", reason: "impersonation", status: "escalated" },
  { subjectType: "team_message", subjectLabel: "Message from bike_deals", reason: "harassment", status: "reviewing" },
  { subjectType: "user_profile", subjectLabel: "bike_deals", reason: "spam", status: "pending" },
];

/** Adds data for the settings about support, safety and security. */
export function seedSettings(service: Service): void {
  sowTickets(service, TICKETS);

  const ofMaja = { owner: findPerson(service, MAJA).id, team: null };
  for (const [index, report] of REPORTS.entries()) {
    // The four reports are four days apart: indexes 0 to 3 give the days -14, -10, -6 and -2.
    const createdAt = pastDay(-14 + 4 * index, "15:10");
    reports.insert(service, ofMaja, { ...report, subjectId: newId(), createdAt, updatedAt: createdAt });
  }
  // Has the same username as the label of the last report, so the report and the block below tell
  // one story.
  const stranger = { email: "offers@bikedeals.example", username: "bike_deals" };
  const { id: blockedUserId } = accounts.insert(service, { owner: "", team: null }, stranger);
  // One minute after the last report, which is dated day -2 at 15:10.
  blocks.insert(service, ofMaja, { blockedUserId, createdAt: pastDay(-2, "15:11") });

  const elin = findPerson(service, ELIN);
  // The picture is stored inside the account as a data URL, so no separate file is kept for it. Of
  // the recovery codes at most the first seven remain, as if the others had been used.
  accounts.changeById(service, elin.id, {
    avatarUrl: `data:image/png;base64,${Buffer.from(drawStripes(96, 96)).toString("base64")}`,
    linkedProviders: ["google"],
    recoveryCodes: elin.recoveryCodes.slice(0, 7),
  });
}
