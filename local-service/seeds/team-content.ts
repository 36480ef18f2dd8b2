/*
 * Describes teams, the channels and messages of "Spring launch", requests to join and invitations,
 * as data without ids. Teams refer to each other by name and people are given through the
 * constants from `people.ts`, so a renamed team has to be renamed in each list that mentions it.
 * Message times are offsets from today, like those of the tasks.
 */
import type { LifeContext } from "@shared/common/life-context";
import type { ChannelKind } from "@shared/teams/channels";
import type { TeamRole } from "@shared/teams/roles";
import type { Team } from "@shared/teams/teams";
import { AIKO, HARBOUR_CYCLES, JONAS, MAJA, PRIYA, SPRING_LAUNCH, TOMAS } from "./people";

interface SeedTeam extends Partial<Pick<Team, "description" | "kind" | "privacy" | "category" | "joinPolicy">> {
  name: string;
  lifeContext: LifeContext;
  /**
   * Name of the team that this one belongs under. A team without it stands on its own.
   */
  in?: string;
  /**
   * The person behind the team. They aren't repeated in `others`.
   */
  by: string;
  others?: string[];
  /** The roles of those in `others` who aren't plain members. */
  roles?: Readonly<Record<string, TeamRole>>;
  /**
   * Set on the two departments only, next to the `kind` they get from `department`.
   */
  departmentPreset?: Team["departmentPreset"];
  workspaceKind?: "company";
}

const business = { lifeContext: "business" } as const;
/**
 * Builds on `business`, so a department has its life context, its parent and its kind from a
 * single spread.
 */
const department = { ...business, in: HARBOUR_CYCLES, kind: "department" } as const;

/**
 * The company stands before its departments, so whoever reads from top to bottom meets the parent
 * first. `SPRING_LAUNCH` is named as a parent but has no entry of its own here. `MAJA` belongs to
 * none of the three public teams, while in the last three she is a member with a different role in
 * each.
 */
export const TEAMS: readonly SeedTeam[] = [
  { ...business, name: "Workshop", by: JONAS, others: [MAJA, TOMAS], description: "Repairs, parts and the fleet." },
  { ...business, name: "Front desk", by: MAJA, others: [PRIYA], description: "Rentals, bookings and the till." },
  { ...business, name: "Opening weekend", by: MAJA, others: [PRIYA], in: SPRING_LAUNCH },
  {
    ...business,
    name: HARBOUR_CYCLES,
    by: MAJA,
    others: [PRIYA, JONAS, TOMAS],
    roles: { [PRIYA]: "manager" },
    workspaceKind: "company",
  },
  { ...department, name: "Operations", by: MAJA, others: [JONAS, TOMAS], departmentPreset: "operations" },
  { ...department, name: "Marketing", by: MAJA, others: [PRIYA], departmentPreset: "marketing" },
  {
    name: "Sunday riders",
    lifeContext: "personal",
    by: MAJA,
    others: [JONAS],
    description: "Slow rides, long lunches.",
  },
  {
    name: "Quay runners",
    lifeContext: "personal",
    by: PRIYA,
    privacy: "public",
    category: "community",
    description: "Two evenings a week along the quay.",
  },
  {
    ...business,
    name: "Old Harbour traders",
    by: TOMAS,
    privacy: "public",
    joinPolicy: "request",
    category: "community",
    description: "The shops around the Old Harbour.",
  },
  {
    ...business,
    name: "City bike forum",
    by: JONAS,
    privacy: "public",
    category: "operations",
    description: "Lanes, racks and what the city plans next.",
  },
  { ...business, name: "Guided tours", by: PRIYA, others: [MAJA], roles: { [MAJA]: "admin" } },
  { ...business, name: "Winter storage", by: TOMAS, others: [MAJA], roles: { [MAJA]: "manager" } },
  { ...business, name: "Cargo Parts orders", by: AIKO, others: [MAJA], roles: { [MAJA]: "guest" } },
];

/**
 * Messages are listed from oldest to newest. Both `answers` and `read` count along this order, so
 * a message added in the middle means checking the two.
 */
export interface SeedMessage {
  by: string;
  text: string;
  /**
   * The same day always has rising times within a channel: "launch-plan" goes from 09:02 to 09:41
   * today.
   */
  at: [daysFromToday: number, time: string];
  /**
   * The emoji comes first and everyone who chose it follows: ["👍", MAJA, JONAS] is one emoji with
   * two people.
   */
  reactions?: [emoji: string, ...people: string[]][];
  /** The index of the message in this channel that this one answers. */
  answers?: number;
  edited?: true;
  pinned?: true;
}

/**
 * Messages may be missing altogether, as in "workshop-floor" and "standup".
 */
export interface SeedChannel {
  name: string;
  /**
   * Given only where it matters, for the announcement and voice channels.
   */
  kind?: ChannelKind;
  topic?: string;
  messages?: SeedMessage[];
  /** How many of the messages Maja has read. */
  read?: number;
}

/** The channels of the team "Spring launch". The first one already exists. */
export const CHANNELS: readonly SeedChannel[] = [
  {
    name: "general",
    messages: [
      { by: PRIYA, text: "The new aprons are here. One for everybody, on the shelf by the till.", at: [-3, "11:20"] },
      {
        by: JONAS,
        text: "They have a pocket for the tyre levers!",
        at: [-3, "11:34"],
        reactions: [["😄", MAJA, PRIYA]],
      },
      {
        by: MAJA,
        text: "Lunch at the Fish Market on Friday, my treat.",
        at: [-1, "12:05"],
        reactions: [["🎉", PRIYA]],
      },
    ],
    read: 3,
  },
  {
    name: "announcements",
    kind: "announcement",
    topic: "What everybody should know",
    messages: [
      { by: MAJA, text: "We open the five docks on the last weekend of the month.", at: [-6, "08:30"], pinned: true },
    ],
    read: 1,
  },
  {
    name: "launch-plan",
    topic: "Docks, permits and the opening weekend",
    messages: [
      {
        by: AIKO,
        text: "The cargo parts left Rotterdam this morning. Tracking says Tuesday, customs permitting.",
        at: [-1, "16:52"],
      },
      {
        by: PRIYA,
        text: "Morning! The city signed off on four of the five dock locations. Only Fish Market is still open, because of the loading bay.",
        at: [0, "09:02"],
        reactions: [
          ["🎉", MAJA, JONAS, TOMAS, AIKO],
          ["👍", MAJA, JONAS],
        ],
        pinned: true,
      },
      { by: TOMAS, text: "I can walk over after lunch and measure it.", at: [0, "09:10"], answers: 1 },
      {
        by: MAJA,
        text: "Perfect. @tomas could you take two photos from the quay side as well? The permit office asked for them last time.",
        at: [0, "09:24"],
      },
      {
        by: JONAS,
        text: "Mechanics are booked for the opening. We can build 30 bikes a day if the parts are here by Tuesday. @maja do we have room in the kiosk for the overflow?",
        at: [0, "09:41"],
        edited: true,
      },
    ],
    read: 4,
  },
  { name: "workshop-floor", topic: "Who needs which stand" },
  { name: "standup", kind: "voice" },
];

/**
 * Neither person is listed in the "Front desk" entry of `TEAMS`, as somebody who asks to join
 * shouldn't be. The message is optional, and null stands for a request without one.
 */
export const JOIN_REQUESTS = [
  { by: JONAS, team: "Front desk", message: "I can take Saturdays." },
  { by: TOMAS, team: "Front desk", message: null },
];

/**
 * Each entry has either an email address, for one particular person, or `maxUses`, for an
 * invitation that names nobody.
 */
interface SeedInvitation {
  by: string;
  team: string;
  email?: string;
  maxUses?: number;
}

/**
 * The second entry invites `MAJA` herself, into a team that she isn't in yet. The third can be
 * used 25 times.
 */
export const INVITATIONS: readonly SeedInvitation[] = [
  { by: MAJA, team: SPRING_LAUNCH, email: "ines@example.com" },
  { by: PRIYA, team: "Quay runners", email: MAJA },
  { by: TOMAS, team: "Old Harbour traders", maxUses: 25 },
];
