import { type Client, domain, op } from "@shared/api/operation";
import { dateTime, email, id } from "@shared/common/fields";
import { lifeContextSchema } from "@shared/common/life-context";
import { ERROR_CODES } from "@shared/errors/codes";
import { calendarEventItemSchema } from "@shared/integrations/calendars";
import { notificationSchema } from "@shared/teams/notifications";
import { clientUpdatePolicySchema, desktopReleasePlatformSchema } from "@shared/update-policy";
import { z } from "zod";
import { serviceEventSchema } from "./stream";

const mailSchema = z.object({ to: email, subject: z.string(), token: z.string() });
export type Mail = z.infer<typeof mailSchema>;

const seenRequestSchema = z.object({
  method: z.string(),
  /** Below the API's path, without the query. */
  path: z.string(),
  query: z.string(),
  /** 0 when the connection was cut. */
  status: z.number(),
});
export type SeenRequest = z.infer<typeof seenRequestSchema>;

const failureSchema = z.object({
  status: z.int(),
  code: z.enum(ERROR_CODES, { error: "Not a code of the service" }),
  details: z.record(z.string(), z.unknown()).optional(),
});

const interferenceSchema = z.object({
  /** "GET /tasks", "PATCH /tasks/:taskId" or a written-out path. Without one any request is meant. */
  request: z.string().optional(),
  times: z.int().min(1).default(1),
  /** The service does what was asked first, and only its answer is interfered with. */
  afterActing: z.boolean().optional(),
  /** Waits for `release`. */
  held: z.boolean().optional(),
  /** Waits before whatever comes next: the failure, the cut or the real answer. */
  delayMs: z.number().default(0),
  failure: failureSchema.optional(),
  cut: z.boolean().default(false),
});
export type InterferenceRequest = z.output<typeof interferenceSchema>;

const publishedUpdateSchema = z.object({
  platform: desktopReleasePlatformSchema,
  version: z.string(),
  /** Of the installer. On Linux a script may stand for one. */
  content: z.string(),
});
export type PublishedUpdate = z.infer<typeof publishedUpdateSchema>;

const updateRulesSchema = clientUpdatePolicySchema.omit({ updatedAt: true }).partial().required({ platform: true });
export type UpdateRules = z.infer<typeof updateRulesSchema>;

const noticeSchema = notificationSchema
  .omit({ id: true })
  .partial()
  .required({ type: true, title: true })
  .extend({ body: z.string().default("") });

const whose = { body: z.object({ email: email.optional() }).default({}), anonymous: true } as const;
const count = { answer: z.object({ count: z.int() }) };
const recordSchema = z.record(z.string(), z.unknown());
const howMany = z.int().min(1).max(50_000);
const ids = { answer: z.object({ ids: z.array(z.string()) }) };
const linkSchema = z.object({ link: z.string() });

/** What a test may do to the service behind the client's back. */
export const controlsApi = domain("control", {
  expireAccessTokens: op("POST /control/expire-access-tokens", { ...whose, ...count }),
  revokeRefreshTokens: op("POST /control/revoke-refresh-tokens", { ...whose, ...count }),
  interfere: op("POST /control/interfere", { body: interferenceSchema, anonymous: true }),
  /** Forgets interferences that no request has met. */
  letBe: op("POST /control/let-be", { anonymous: true }),
  countHeld: op("POST /control/count-held", { ...count, anonymous: true }),
  /** Lets the requests go on that are held, the latest first. */
  release: op("POST /control/release", { ...count, anonymous: true }),
  /** The open event streams say nothing more, and don't end either. */
  silenceStreams: op("POST /control/silence-streams", { ...count, anonymous: true }),
  cutStreams: op("POST /control/cut-streams", { ...count, anonymous: true }),
  sendEvent: op("POST /control/send-event", {
    body: z.object({ email, event: serviceEventSchema }),
    ...count,
    anonymous: true,
  }),
  lastMail: op("POST /control/last-mail", { ...whose, answer: mailSchema.nullable() }),
  requests: op("POST /control/requests", { answer: z.array(seenRequestSchema), anonymous: true }),
  /** All that somebody owns in a collection. */
  owned: op("POST /control/owned", {
    body: z.object({ collection: z.string(), email }),
    answer: z.array(recordSchema),
    anonymous: true,
  }),
  /** Puts a record into a collection such as "tasks", as if its owner had done it elsewhere. */
  add: op("POST /control/add", {
    body: z.object({ collection: z.string(), email, teamId: id.optional(), record: recordSchema }),
    answer: recordSchema,
    anonymous: true,
  }),
  /**
   * Puts many copies of a record into a collection, with one event. "{n}" in any of its texts counts from 1.
   * Ids, times and positions rise, and the last one is made just now.
   */
  addMany: op("POST /control/add-many", {
    body: z.object({
      collection: z.string(),
      email,
      teamId: id.optional(),
      count: howMany,
      record: recordSchema,
      /** Between their times. */
      stepMs: z.int().min(1).default(1000),
    }),
    ...ids,
    anonymous: true,
  }),
  /** Puts a notification into somebody's inbox, or several a second apart, numbered as by `addMany`. */
  notify: op("POST /control/notify", {
    body: z.object({ email, count: howMany.default(1), notification: noticeSchema }),
    ...ids,
    anonymous: true,
  }),
  /** Does what the minute timer would do at that moment. */
  runMinute: op("POST /control/run-minute", { body: z.object({ at: dateTime }), anonymous: true }),
  /** Gives somebody a great many tasks at once, "Task 1" and so on, of every status, priority and due day. */
  addTasks: op("POST /control/add-tasks", {
    body: z.object({
      email,
      count: howMany,
      lifeContext: lifeContextSchema.default("personal"),
      teamId: id.optional(),
      /** Between their positions. A long list that was once put in order by hand has gaps. */
      positionStep: z.int().min(1).default(1),
      /** Holds for every one of them. */
      record: recordSchema.default({}),
    }),
    ...count,
    anonymous: true,
  }),
  /** Gives a team a great many members at once, each with a new account that nobody can sign in to. */
  addMembers: op("POST /control/add-members", {
    body: z.object({ teamId: id, count: z.int().min(1).max(50_000) }),
    answer: z.object({ ids: z.array(id) }),
    anonymous: true,
  }),
  /** Founds "Large company" for somebody, with thousands of members and tasks, and answers its id. */
  addLargeCompany: op("POST /control/add-large-company", {
    body: z.object({ email }),
    answer: z.object({ id }),
    anonymous: true,
  }),
  /** Puts selected calendars into an account, each with these events and so many numbered ones around today. */
  addCalendars: op("POST /control/add-calendars", {
    body: z.object({
      connectionId: id,
      count: howMany.default(1),
      events: z.array(calendarEventItemSchema).default([]),
      numberedEvents: z.int().min(0).default(0),
    }),
    ...ids,
    anonymous: true,
  }),
  /** "off": no call can be started or joined. "refusing": it can, but its room takes no socket. */
  setMedia: op("POST /control/set-media", {
    body: z.object({ mode: z.enum(["on", "off", "refusing"]) }),
    anonymous: true,
  }),
  /** Breaks somebody's socket to the room of their call. */
  cutMedia: op("POST /control/cut-media", { body: z.object({ email }), anonymous: true }),
  /** Puts people into a call who send nothing and never leave. */
  addSilentSeats: op("POST /control/add-silent-seats", {
    body: z.object({ callId: id, userIds: z.array(id) }),
    anonymous: true,
  }),
  /** Agrees on a provider's page. Answers the link that comes back from it. */
  consent: op("POST /control/consent", {
    body: z.object({ address: z.url(), email: email.optional() }),
    answer: linkSchema,
    anonymous: true,
  }),
  /** The link by which a staff member may see the client as another user does. */
  impersonate: op("POST /control/impersonate", {
    body: z.object({ staff: email, target: email, seconds: z.number().default(300) }),
    answer: linkSchema,
    anonymous: true,
  }),
  /** A moderator's warning, with its notification. */
  warn: op("POST /control/warn", {
    body: z.object({ email, reason: z.string() }),
    answer: z.object({ id, notificationId: id }),
    anonymous: true,
  }),
  replyAsStaff: op("POST /control/reply-as-staff", {
    body: z.object({ ticketId: id, body: z.string() }),
    anonymous: true,
  }),
  /** The link by which an outside app asks for access, good for so many seconds. */
  requestConsent: op("POST /control/request-consent", {
    body: z.object({ seconds: z.number().default(600) }).prefault({}),
    answer: linkSchema,
    anonymous: true,
  }),
  /** The link that the command in Slack gives its user. */
  slackLink: op("POST /control/slack-link", { answer: linkSchema, anonymous: true }),
  /** From which version on the client must, or should, be updated. What isn't named is no rule. */
  ruleUpdates: op("POST /control/rule-updates", { body: updateRulesSchema, anonymous: true }),
  publishUpdate: op("POST /control/publish-update", { body: publishedUpdateSchema, anonymous: true }),
  change: op("POST /control/change", {
    body: z.object({ collection: z.string(), id, changes: recordSchema }),
    answer: recordSchema,
    anonymous: true,
  }),
  /** Changes every record of a collection, whoever owns it. */
  changeAll: op("POST /control/change-all", {
    body: z.object({ collection: z.string(), changes: recordSchema }),
    anonymous: true,
  }),
});

type Failure = z.infer<typeof failureSchema>;

/** Failures as the service words them, for `interfere`. */
export const failures = {
  unavailable: { status: 503, code: "DATABASE_UNAVAILABLE" },
  unauthorized: { status: 401, code: "TOKEN_INVALID" },
  rateLimited: (retryAfterSeconds: number): Failure => ({
    status: 429,
    code: "RATE_LIMITED",
    details: { retryAfterSeconds },
  }),
  suspended: (reason: string | null = null, suspendedUntil: string | null = null): Failure => ({
    status: 403,
    code: "ACCOUNT_SUSPENDED",
    details: { suspendedAt: new Date().toISOString(), suspendedUntil, reason },
  }),
} as const;

/** The controls of the service that answers at this API base. */
export function connectControls(apiBaseUrl: string): Client<typeof controlsApi>;
export function connectControls(apiBaseUrl: string): object {
  return Object.fromEntries(
    Object.entries(controlsApi.operations).map(([name, operation]) => [
      name,
      async (record: unknown = {}) => {
        const url = new URL(operation.route.replace("POST ", ""), apiBaseUrl);
        const response = await fetch(url, { method: "POST", body: JSON.stringify(record) });
        const answer: unknown = await response.json();
        if (!response.ok) {
          throw new Error(`The control ${name} failed: ${JSON.stringify(answer)}`);
        }
        return answer;
      },
    ]),
  );
}
