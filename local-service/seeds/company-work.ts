/*
 * Builds the working life of the demonstration company: teams, projects, tasks, templates and a
 * list of past events. Most of the tasks come from combining chores with places, and a running
 * number decides their dates, status and assignee, so the spread is the same each time. The steps
 * depend on each other: teams are found by name once they exist, and projects must be stored
 * before the tasks that refer to them. The people, the company and its departments must already be
 * there.
 */
import { companyActivity } from "../domains/org-records";
import { projects } from "../domains/project-records";
import { tasks } from "../domains/task-records";
import { foundTeam } from "../domains/team-founding";
import { newMember } from "../domains/team-members";
import { templates } from "../domains/templates";
import type { Service } from "../state";
import { inDays, pastDay } from "./days";
import { findPerson, findTeamNamed, HARBOUR_CYCLES, JONAS, MAJA, PRIYA, TOMAS } from "./people";

const OPEN_TO_TEAM = { visibility: "public", memberAccess: "edit", sharedWithUserIds: [], editorUserIds: [] };

/**
 * `in` is the name of the parent team. A parent has to come before its children, as Fleet does
 * before Night shift, because it is looked up while the list is being worked through.
 */
const TEAMS = [
  { name: "Fleet", in: "Operations", day: -110, description: "Keeps sixty bikes on the road." },
  { name: "Docks", in: "Operations", day: -105, description: "Builds and looks after the stations." },
  { name: "Night shift", in: "Fleet", day: -95, description: "Moves and charges bikes while the town sleeps." },
];

/**
 * With 20 chores in the list below, these six places make 120 tasks.
 */
const PLACES = ["Fish Market", "Old Harbour", "Ferry Steps", "North Quay", "Town Hall", "Lighthouse"];

/** Each chore is one task for every place. The first person of a team creates the tasks. */
const CHORES = [
  { team: "Operations", people: [JONAS, TOMAS], chores: ["Count the stock at", "Review the rota for", "Insure"] },
  {
    team: "Fleet",
    people: [JONAS],
    chores: [
      "Service the bikes at",
      "Replace brake pads at",
      "True the wheels at",
      "Fit new bells at",
      "Oil chains at",
    ],
  },
  {
    team: "Docks",
    people: [JONAS],
    chores: ["Test the locks at", "Repaint the rails at", "Mend the lights at", "Level the ramp at"],
  },
  { team: "Night shift", people: [JONAS], chores: ["Swap batteries at", "Refill the racks at", "Collect strays near"] },
  {
    team: "Marketing",
    people: [PRIYA],
    chores: ["Hang posters at", "Photograph", "Hand out flyers at", "Write a route from", "Survey riders at"],
  },
] as const;

/** The tasks that approval requests are about. */
const NAMED_TASKS = [
  { team: "Docks", by: JONAS, title: "Put up signs at the five docks" },
  { team: "Marketing", by: PRIYA, title: "Choose the paint for the docks" },
  { team: "Operations", by: JONAS, title: "Try the rental app on real phones" },
  { team: "Fleet", by: JONAS, title: "Keep the workshop stocked" },
];

/** `chore` is the one whose tasks belong to the project. */
const PROJECTS = [
  { team: HARBOUR_CYCLES, by: MAJA, title: "Annual report", health: "on_track" },
  { team: "Fleet", by: JONAS, title: "Fleet renewal", health: null, chore: "Fit new bells at" },
  { team: "Fleet", by: JONAS, title: "Cargo trailers", health: "on_hold" },
  { team: "Docks", by: JONAS, title: "Solar roofs for the docks", health: "at_risk", chore: "Mend the lights at" },
  { team: "Night shift", by: JONAS, title: "Charging van", health: "off_track", chore: "Swap batteries at" },
  { team: "Marketing", by: PRIYA, title: "Summer campaign", health: "on_track", chore: "Hang posters at" },
  { team: "Marketing", by: PRIYA, title: "New route map", health: "complete", chore: "Write a route from" },
];

/**
 * Shared by the task templates and by the tasks inside the project template, which add their
 * order.
 */
const taskPayload = (taskTitle: string) => ({ taskTitle, priority: "medium" });

const TEMPLATES = [
  {
    kind: "task",
    title: "Report a damaged bike",
    description: "What the workshop needs to know.",
    isStandard: true,
    payload: taskPayload("Repair bike no."),
  },
  {
    kind: "project",
    title: "Open a new dock",
    description: "From the permit to the first ride.",
    isStandard: true,
    payload: {
      projectTitle: "New dock",
      projectColor: "#3b82f6",
      taskTemplates: ["Apply for the permit", "Pour the base"].map((title, order) => ({
        ...taskPayload(title),
        order,
      })),
      routineTemplates: [],
    },
  },
  { kind: "task", title: "Checklist for guided tours", isStandard: false, payload: taskPayload("Prepare the tour") },
];

/**
 * The entries run from the oldest to the newest. Those for teams take their day from TEAMS, but
 * the day of the two projects is written out and has to match the -80 in seedCompanyWork.
 */
const ACTIVITY = [
  { by: MAJA, day: -120, kind: "department_created", summary: "Maja Lindqvist created the department Operations" },
  { by: MAJA, day: -120, kind: "department_created", summary: "Maja Lindqvist created the department Marketing" },
  { by: TOMAS, day: -119, kind: "member_joined", summary: "Tomás Rivera joined the company" },
  ...TEAMS.map(({ name, day }) => ({
    by: MAJA,
    day,
    kind: "team_created",
    summary: `Maja Lindqvist created the team ${name}`,
  })),
  { by: JONAS, day: -80, kind: "project_created", summary: "Jonas Weber created the project Fleet renewal" },
  { by: PRIYA, day: -80, kind: "project_created", summary: "Priya Nair created the project Summer campaign" },
  { by: MAJA, day: -20, kind: "member_role_changed", summary: "Maja Lindqvist made Priya Nair a manager" },
  { by: MAJA, day: -4, kind: "team_updated", summary: "Maja Lindqvist updated the team Docks" },
];

/** Returns a task's status and dates, spread over 90 days. Most of the older tasks are done, some of them late. */
function historyOf(serial: number) {
  // The result lies between -1 and -90. Since 37 and 90 have no common divisor, 90 numbers in a
  // row fall on 90 different days. None is earlier than the youngest team, which was founded on
  // day -95.
  const created = -1 - ((serial * 37) % 90);
  // Due 5 to 13 days after creation.
  const due = created + 5 + (serial % 9);
  // Every fourth task is finished three days late and the others two days early, which is still at
  // least three days after creation. Number 1 is created on day -38, due on -32 and finished on
  // -34; number 4 is created on -59, due on -50 and finished on -47.
  const completed = due + (serial % 4 === 0 ? 3 : -2);
  // A task whose completion would fall on today or later is still open. Every seventh stays open
  // however old it is: number 7 was due on day -68 and is now overdue.
  const isDone = completed < 0 && serial % 7 !== 0;
  const createdAt = pastDay(created, "09:00");
  const completedAt = isDone ? pastDay(completed, "15:00") : null;
  // Every eleventh task shows no due date, but the computed one still decides when it was
  // finished.
  return {
    status: isDone ? "done" : serial % 3 === 0 ? "inprogress" : "todo",
    dueDate: serial % 11 === 0 ? null : inDays(due),
    createdAt,
    completedAt,
    updatedAt: completedAt ?? createdAt,
  };
}

/** Adds teams below the departments, with their tasks and projects, and the company's templates and activity. */
export function seedCompanyWork(service: Service): void {
  const idOf = (email: string) => findPerson(service, email).id;
  const place = (email: string, team: string) => ({ owner: idOf(email), team: findTeamNamed(service, team).id });
  const rootTeamId = findTeamNamed(service, HARBOUR_CYCLES).id;
  const inBusiness = { lifeContext: "business" } as const;

  for (const { in: parent, day, ...team } of TEAMS) {
    // Also the day on which Jonas joins, so that his membership isn't younger than the team.
    const createdAt = pastDay(day, "11:00");
    const draft = { ...team, ...inBusiness, parentTeamId: findTeamNamed(service, parent).id, createdAt };
    foundTeam(service, idOf(MAJA), draft, [newMember(idOf(JONAS), "member", { joinedAt: createdAt })]);
  }

  // Leads from the text of a chore to the id of its project. The text must be the same in CHORES
  // and PROJECTS; otherwise the tasks are stored without a project and nothing reports it.
  const projectOf = new Map<string, string>();
  for (const [position, { team, by, chore, ...project }] of PROJECTS.entries()) {
    // The further down the list, the longer ago the last change: day -2 for the first project and
    // day -20 for the seventh.
    const times = { createdAt: pastDay(-80, "10:00"), updatedAt: pastDay(-2 - 3 * position, "14:00") };
    const plain = { ...OPEN_TO_TEAM, ...inBusiness, status: "active", color: "#3b82f6", position };
    const { id } = projects.insert(service, place(by, team), { ...plain, ...times, ...project });
    if (chore) {
      projectOf.set(chore, id);
    }
  }

  const plainTask = { ...OPEN_TO_TEAM, ...inBusiness, status: "todo", priority: "medium", milestone: false };
  // The number runs on across all teams instead of starting again for each, so the tasks of
  // different teams don't share the same dates. It is also the task's position.
  let serial = 0;
  for (const { team, people, chores } of CHORES) {
    const drafts = chores.flatMap((chore) =>
      PLACES.map((name) => {
        serial += 1;
        // Every fifth task has no assignee. The others take turns: in Operations, odd numbers go
        // to Tomás and even ones to Jonas. With only one person the remainder is always 0.
        const assigneeId = serial % 5 === 0 ? null : idOf(people[serial % people.length] ?? people[0]);
        const projectId = projectOf.get(chore) ?? null;
        return {
          ...plainTask,
          ...historyOf(serial),
          title: `${chore} ${name}`,
          assigneeId,
          projectId,
          position: serial,
        };
      }),
    );
    tasks.insertMany(service, place(people[0], team), drafts);
  }
  // Later than the founding of Fleet and Docks on days -110 and -105, so that no named task is
  // older than its team.
  const early = { createdAt: pastDay(-101, "10:00"), updatedAt: pastDay(-9, "10:00") };
  for (const { team, by, title } of NAMED_TASKS) {
    tasks.insert(service, place(by, team), { ...plainTask, ...early, title, position: 0 });
  }

  for (const [position, template] of TEMPLATES.entries()) {
    // The scope and the root team make these templates the company's, although Maja owns the
    // records.
    const published = { scope: "company", rootTeamId, position };
    templates.insert(service, place(MAJA, HARBOUR_CYCLES), { ...inBusiness, ...early, ...published, ...template });
  }
  for (const { by, day, ...item } of ACTIVITY) {
    // Whoever caused an event is also the owner of its record, which belongs to the root team even
    // if the event was about a team further down.
    const happened = { rootTeamId, actorUserId: idOf(by), occurredAt: pastDay(day, "11:00") };
    companyActivity.insert(service, place(by, HARBOUR_CYCLES), { ...item, ...happened });
  }
}
