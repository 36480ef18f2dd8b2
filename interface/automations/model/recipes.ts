/*
 * Supplies ready-made automation rules, grouped by goal, that can serve as a starting point in the
 * builder. Small helpers build the trigger, filters and actions, and recipe() joins them into the
 * same shape as a rule body plus a name. Texts hold {{...}} placeholders for event details and, in
 * comments, @{...} mentions; both stay as literal text here. Calling a group's recipes function
 * builds fresh objects, which is also when the time zone and translated texts are read.
 */
import type { AutomationAction } from "@shared/company/automations/actions";
import type { AutomationCondition } from "@shared/company/automations/conditions";
import type { AutomationPersonRef } from "@shared/company/automations/people";
import type { AutomationScheduleConfig } from "@shared/company/automations/schedule";
import type { AutomationTrigger } from "@shared/company/automations/triggers";
import { msg } from "@shared/i18n/msg";
import { t } from "../../base/i18n";
import type { RdIconName } from "../../kit/rd-icon";
import { ADMINS, localTimezone } from "./defaults";
import type { RuleBody } from "./draft";

export interface Recipe extends RuleBody {
  name: string;
}

const MANAGERS: AutomationPersonRef = { kind: "role", role: "org_manager" };

/**
 * Field, operator and value in that order, typed from the condition itself, so a misspelt field or
 * operator fails to compile. The type doesn't link the three, so a value that doesn't suit its
 * operator still compiles.
 */
type Filter = [AutomationCondition["field"], AutomationCondition["operator"], AutomationCondition["value"]];

/**
 * Expands the short filter tuples into full conditions joined by "all", so each filter has to
 * hold. An empty filter list becomes null instead of a group with no items, which is how a rule
 * without conditions is represented. Actions come last as rest arguments and keep the order in
 * which they are written.
 */
function recipe(name: string, trigger: AutomationTrigger, filters: Filter[], ...actions: AutomationAction[]): Recipe {
  const items = filters.map(([field, operator, value]) => ({ kind: "condition" as const, field, operator, value }));
  return { name, trigger, conditions: items.length > 0 ? { match: "all", items } : null, actions };
}

/**
 * The body key is left out altogether when no body is given, rather than being present with the
 * value undefined.
 */
const notify = (recipients: AutomationPersonRef[], title: string, body?: string): AutomationAction => ({
  kind: "notification.send",
  config: { recipients, title, ...(body && { body }) },
});
const comment = (body: string): AutomationAction => ({ kind: "task.add_comment", config: { body } });
/**
 * A recipe is shared by all companies and can't know a channel's id, so the channel is left open
 * for the builder.
 */
const post = (body: string): AutomationAction => ({ kind: "channel.post_message", config: { channelId: "", body } });
const moveTo = (status: "todo" | "inprogress" | "done"): AutomationAction => ({
  kind: "task.set_status",
  config: { status },
});
/**
 * The task goes to the person behind the event, not to the person the event is about: for a new
 * member's setup task, the assignee is the actor and the member appears only in the title.
 */
const taskForActor = (title: string, dueInDays: number): AutomationAction => ({
  kind: "task.create",
  config: { title, assignee: { kind: "actor" }, dueInDays },
});
/**
 * The days part is whatever else the caller passes, such as weekdays for a weekly rule or
 * dayOfMonth for a monthly one, and is copied into the config as it is. The time zone is read on
 * each call, so "09:00" means nine o'clock where the person building the rule is.
 */
const schedule = ({ frequency, time, ...days }: Omit<AutomationScheduleConfig, "timezone">): AutomationTrigger => ({
  kind: "schedule.recurring",
  config: { frequency, time, timezone: localTimezone(), ...days },
});

const NOT_DONE: Filter = ["task.status", "neq", "done"];
/**
 * The value is null because is_empty looks only at the field and has nothing to compare with.
 */
const UNASSIGNED: Filter = ["task.assignee", "is_empty", null];

/** `recipes` is a function, because the rules depend on the current time zone and language. */
export const AUTOMATION_RECIPE_GOALS: readonly { label: string; icon: RdIconName; recipes: () => Recipe[] }[] = [
  {
    label: msg("Stay on top of deadlines"),
    icon: "clock",
    // The reminder looks 24 hours ahead and skips finished tasks. The one for tasks without an
    // owner looks 48 hours ahead, which leaves a day longer to find somebody, and goes to managers
    // because there is no assignee to tell.
    recipes: () => [
      recipe(
        "Remind people a day before a due date",
        { kind: "task.due_soon", config: { hoursBefore: 24 } },
        [NOT_DONE],
        notify([{ kind: "assignee" }], "{{task.title}} is due {{task.due_date}}"),
      ),
      recipe(
        "Escalate overdue urgent work",
        { kind: "task.overdue", config: {} },
        [["task.priority", "eq", "urgent"]],
        comment("@{assignee} this is overdue. Can you post an update?"),
        notify([{ kind: "project_owner" }], "Overdue: {{task.title}}", "In {{task.project}}"),
      ),
      recipe(
        "Flag tasks due soon with no owner",
        { kind: "task.due_soon", config: { hoursBefore: 48 } },
        [UNASSIGNED],
        notify([MANAGERS], "{{task.title}} is due {{task.due_date}} and nobody has it"),
      ),
    ],
  },
  {
    label: msg("Keep work moving"),
    icon: "zap",
    recipes: () => [
      recipe(
        "Mark the linked task done when a PR is merged",
        { kind: "github.pull_request_merged", config: {} },
        [NOT_DONE],
        moveTo("done"),
      ),
      recipe("Give unowned tasks to whoever made them", { kind: "task.created", config: {} }, [UNASSIGNED], {
        kind: "task.assign",
        config: { assignee: { kind: "creator" }, skipIfAssigned: true },
      }),
      recipe(
        "Start tasks when someone picks them up",
        { kind: "task.assigned", config: {} },
        [["task.status", "eq", "todo"]],
        moveTo("inprogress"),
      ),
      recipe(
        "Triage urgent bugs",
        { kind: "task.created", config: {} },
        [
          ["task.tags", "contains", "bug"],
          ["task.priority", "in", ["urgent", "high"]],
        ],
        moveTo("inprogress"),
        comment("@{role:org_manager} new {{task.priority}} bug: {{task.title}}"),
      ),
      recipe(
        "Turn channel mentions into tasks",
        { kind: "mention.created", config: { sources: ["channel_message"] } },
        [],
        {
          kind: "task.create",
          config: {
            title: "Follow up on a mention by {{actor.name}}",
            description: "{{actor.name}} mentioned {{mentioned.name}} in a channel message.",
            assignee: { kind: "mentioned" },
            dueInDays: 2,
          },
        },
      ),
      recipe("Post to Discord when a PR is merged", { kind: "github.pull_request_merged", config: {} }, [], {
        kind: "discord.post",
        config: {
          destinationId: "",
          message: "{{pr.repo}}#{{pr.number}} merged: {{pr.title}} ({{pr.url}})",
          useEmbed: true,
        },
      }),
    ],
  },
  {
    label: msg("Communicate with the team"),
    icon: "megaphone",
    // The outage recipe runs two actions from one message: it creates an urgent task with the
    // message as its description, then notifies admins. The health recipe names "off_track" in its
    // trigger, so it needs no filter for that.
    recipes: () => [
      recipe(
        "Tell the requester when work is done",
        { kind: "task.completed", config: {} },
        [],
        notify([{ kind: "creator" }], "{{actor.name}} finished {{task.title}}"),
      ),
      recipe(
        "Share finished work in a channel",
        { kind: "task.completed", config: {} },
        [],
        post("{{actor.name}} finished {{task.title}}"),
      ),
      recipe(
        "Flag projects that go off track",
        { kind: "project.health_changed", config: { toHealth: "off_track" } },
        [],
        notify([{ kind: "project_owner" }, ADMINS], "{{project.name}} is off track", "Changed by {{actor.name}}"),
      ),
      recipe(
        "Catch “outage” in channels",
        { kind: "channel.message_posted", config: { keyword: "outage" } },
        [],
        {
          kind: "task.create",
          config: {
            title: "Outage reported in #{{channel.name}}",
            priority: "urgent",
            description: "{{message.body}}",
          },
        },
        notify([ADMINS], "Possible outage in #{{channel.name}}"),
      ),
    ],
  },
  {
    label: msg("Approvals"),
    icon: "shield",
    // The last two recipes change a task's status, so their triggers are narrowed to approvals
    // whose subject is a task. The first only sends a notification and therefore accepts approvals
    // of other subjects too.
    recipes: () => [
      recipe(
        "Tell managers when approval is needed",
        { kind: "approval.requested", config: {} },
        [],
        notify([MANAGERS], "{{actor.name}} needs approval on {{approval.title}}"),
      ),
      recipe(
        "Finish tasks once they are approved",
        { kind: "approval.approved", config: { subjectKind: "task" } },
        [],
        moveTo("done"),
      ),
      recipe(
        "Reopen tasks when changes are requested",
        { kind: "approval.rejected", config: { subjectKind: "task" } },
        [],
        moveTo("todo"),
        comment("@{creator} changes requested on {{approval.title}}: {{approval.url}}"),
      ),
    ],
  },
  {
    label: msg("Onboarding"),
    icon: "userplus",
    recipes: () => [
      recipe(
        "Tell admins about new members",
        { kind: "member.joined", config: {} },
        [],
        notify([ADMINS], "{{member.name}} joined the company"),
      ),
      recipe(
        "Create a setup task for each new member",
        { kind: "member.joined", config: {} },
        [],
        taskForActor("Set up accounts for {{member.name}}", 2),
      ),
      recipe(
        "Plan a handover when someone leaves",
        { kind: "member.left", config: {} },
        [],
        taskForActor("Hand over work from {{member.name}}", 3),
      ),
    ],
  },
  {
    label: msg("Recurring check-ins"),
    icon: "calendar",
    // Weekday 1 is Monday, so the stand-up on 1 to 5 runs Monday to Friday; it is a weekly
    // schedule with five days rather than a daily one, which keeps weekends free. Day 1 exists in
    // each month, so the monthly reminder never meets a month that is too short. The stand-up text
    // goes through t() here, so the rule stores it in the language in use when the recipe is
    // built.
    recipes: () => [
      recipe(
        "Monday project updates",
        schedule({ frequency: "weekly", time: "09:00", weekdays: [1] }),
        [],
        notify([MANAGERS], "Post this week’s project updates"),
      ),
      recipe(
        "Daily stand-up prompt",
        schedule({ frequency: "weekly", time: "09:30", weekdays: [1, 2, 3, 4, 5] }),
        [],
        post(t("Stand-up: what did you finish yesterday, and what’s next?")),
      ),
      recipe(
        "Monthly review reminder",
        schedule({ frequency: "monthly", time: "10:00", dayOfMonth: 1 }),
        [],
        notify([ADMINS], "Time for the monthly review", "Check goals, budgets, and automations."),
      ),
    ],
  },
];
