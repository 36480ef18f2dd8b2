/*
 * Lists the event details that can be inserted into an automation's texts, with a label for
 * choosing one and a sample that fills the preview. The table is typed as a record over the shared
 * variable names, so adding a variable there fails to compile until it has an entry here. Samples
 * for the actor, assignee, creator and mentioned person repeat the ones in people.ts, so a preview
 * that uses both a mention and a variable shows the same person; change them together.
 */
import type { AutomationVariable } from "@shared/company/automations/availability";
import { msg } from "@shared/i18n/msg";
import { WEB_BASE_URL } from "@shared/links/web-site";

/**
 * URL.parse returns null for an address it can't read, where the URL constructor would throw, so a
 * bad base address leads to the fallback host instead of stopping this module from loading. The
 * host has no scheme but keeps a port if there is one, so sample links read as short text: host, a
 * one-letter section and a number. It is worked out once, when the module loads.
 */
const HOST = URL.parse(WEB_BASE_URL)?.host ?? "tarnivex.example";

/** The event details that a text can contain, each with a sample value for the preview. */
export const VARIABLES: Readonly<Record<AutomationVariable, { label: string; sample: string }>> = {
  "rule.name": { label: msg("Automation name"), sample: "this automation" },
  "actor.name": { label: msg("Person who made the change"), sample: "Robin Vale" },
  "actor.username": { label: msg("Their username"), sample: "robin" },
  "task.title": { label: msg("Task name"), sample: "Update the onboarding checklist" },
  "task.description": { label: msg("Task description"), sample: "Refresh the steps for new hires." },
  "task.url": { label: msg("Task link"), sample: `${HOST}/t/482` },
  "task.status": { label: msg("Task status"), sample: "In progress" },
  "task.priority": { label: msg("Task priority"), sample: "High" },
  "task.due_date": { label: msg("Due date"), sample: "Oct 3" },
  "task.tags": { label: msg("Task tags"), sample: "onboarding, docs" },
  "task.assignee": { label: msg("Assignee name"), sample: "Dana Holt" },
  "task.creator": { label: msg("Task creator name"), sample: "Nico Brandt" },
  "task.project": { label: msg("Task project"), sample: "Website relaunch" },
  "mentioned.name": { label: msg("Person mentioned"), sample: "Lena Ortiz" },
  "mentioned.username": { label: msg("Mentioned username"), sample: "lena" },
  "project.name": { label: msg("Project name"), sample: "Website relaunch" },
  "project.url": { label: msg("Project link"), sample: `${HOST}/p/31` },
  "project.status": { label: msg("Project status"), sample: "Active" },
  "project.health": { label: msg("Project health"), sample: "At risk" },
  "note.title": { label: msg("Note title"), sample: "Sprint 12 retro" },
  "note.url": { label: msg("Note link"), sample: `${HOST}/n/9` },
  "goal.title": { label: msg("Goal name"), sample: "Reach 100 beta customers" },
  "goal.url": { label: msg("Goal link"), sample: `${HOST}/g/4` },
  "approval.title": { label: msg("Approval title"), sample: "Q4 budget" },
  "approval.status": { label: msg("Approval status"), sample: "Pending" },
  "approval.url": { label: msg("Approval link"), sample: `${HOST}/a/12` },
  "member.name": { label: msg("Member name"), sample: "Ivy Tran" },
  "member.username": { label: msg("Member username"), sample: "ivy" },
  "member.role": { label: msg("Member role"), sample: "Member" },
  "channel.name": { label: msg("Channel name"), sample: "general" },
  "message.body": { label: msg("Message"), sample: "Heads up: the site is down" },
  "message.url": { label: msg("Message link"), sample: `${HOST}/m/77` },
  "pr.url": { label: msg("Pull request link"), sample: "github.com/acme/web/pull/128" },
  "pr.title": { label: msg("Pull request title"), sample: "Fix onboarding checklist" },
  "pr.number": { label: msg("Pull request number"), sample: "128" },
  "pr.author": { label: msg("Pull request author"), sample: "robin-vale" },
  "pr.repo": { label: msg("Repository"), sample: "acme/web" },
};
