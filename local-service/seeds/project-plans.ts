/*
 * Adds to projects and tasks that already exist: it creates more team projects, gives all projects
 * a position and colour, and then plans "Opening weekend" with dated tasks, dependencies and
 * status reports. That project, the lease task and the Operations team must be there beforehand,
 * or a lookup refuses. Changes to existing records write their old updatedAt back, so the planning
 * does not make them look freshly edited.
 */
import { groupBy } from "@shared/common/group-by";
import { addFigmaLink } from "../domains/figma";
import { projects, statusReports } from "../domains/project-records";
import { dependencies } from "../domains/task-dependencies";
import { tasks } from "../domains/task-records";
import { refuse } from "../refusal";
import type { Service } from "../state";
import { inDays, pastDay } from "./days";
import { findPerson, findTeamNamed, JONAS, MAJA, PRIYA, SPRING_LAUNCH } from "./people";
import { findTaskNamed } from "./tasks";

/** Colours for which the client has a name. */
const COLORS = ["#14b8a6", "#f59e0b", "#8b5cf6", "#64748b", "#10b981", "#6366f1", "#ef4444", "#ec4899"];
/**
 * Not one of COLORS, so "Opening weekend" ends up with a colour that the rotation never gives out.
 */
const BLUE = "#3b82f6";

const OPEN_TO_TEAM = { visibility: "public", memberAccess: "edit", sharedWithUserIds: [], editorUserIds: [] };

/**
 * NEW_TASKS and CHAIN share these titles, because tasks are found again by title. The lease is not
 * in NEW_TASKS and has to be stored earlier.
 */
const LEASE = "Sign the lease for the quay kiosk";
const MEASURE = "Measure the loading bay";
const PERMIT = "Get the Fish Market permit";
const MOUNT = "Mount the Fish Market dock";

/**
 * Start and due are days from today and become dates on insert. A task can leave out either one,
 * as the last two do.
 */
const NEW_TASKS = [
  { title: MEASURE, status: "done", completedAt: pastDay(0, "08:00"), start: -3, due: 0, assignee: PRIYA },
  { title: PERMIT, start: 2, due: 9, priority: "high", assignee: MAJA },
  // This task starts before the permit is due, although it needs it.
  { title: MOUNT, start: 8, due: 11, assignee: JONAS },
  { title: "Cut the ribbon on the quay", start: 14, due: 14, milestone: true },
  { title: "Find a band for the family ride" },
  { title: "Print the route cards" },
];

/** Each of these tasks blocks the next. */
const CHAIN = [LEASE, MEASURE, PERMIT, MOUNT];

function addTeamProjects(service: Service): void {
  const idOf = (email: string) => findPerson(service, email).id;
  // The given fields come last and override the defaults, for example the status of "Winter
  // pop-up". The person in "by" becomes the owner.
  const add = (team: string, by: string, project: object) =>
    projects.insert(
      service,
      { owner: idOf(by), team: findTeamNamed(service, team).id },
      {
        ...OPEN_TO_TEAM,
        lifeContext: "business",
        status: "active",
        color: BLUE,
        position: 0,
        createdAt: pastDay(-40, "10:00"),
        updatedAt: pastDay(-6, "15:00"),
        ...project,
      },
    );
  add(SPRING_LAUNCH, PRIYA, { title: "Press and posters", memberAccess: "view", health: "on_track" });
  add(SPRING_LAUNCH, MAJA, {
    title: "Kiosk budget",
    visibility: "restricted",
    memberAccess: "view",
    sharedWithUserIds: [idOf(PRIYA)],
  });
  add(SPRING_LAUNCH, MAJA, { title: "Dock locations", status: "completed", health: "complete" });
  add(SPRING_LAUNCH, MAJA, { title: "Winter pop-up", status: "archived", archivedAt: pastDay(-6, "15:00") });
  add("Operations", MAJA, { title: "Second workshop bench", description: "Room for one more mechanic by May." });
}

function orderAndColorProjects(service: Service): void {
  // A team's projects form one list whoever owns them. Projects without a team are split by owner
  // and life context, so each list counts its positions from 0.
  const lists = groupBy(projects.all(service), ({ owner, team, record }) => team ?? owner + record.lifeContext);
  for (const rows of lists.values()) {
    for (const [position, row] of rows.entries()) {
      // The colours repeat after eight: position 8 gets the first one again.
      const color = COLORS[position % COLORS.length];
      projects.change(service, row, { position, color, updatedAt: row.record.updatedAt });
    }
  }
}

function planOpeningWeekend(service: Service): void {
  const place = { owner: findPerson(service, MAJA).id, team: findTeamNamed(service, SPRING_LAUNCH).id };
  const { id: projectId, updatedAt } =
    projects.all(service).find(({ team, record }) => team === place.team && record.title === "Opening weekend")
      ?.record ?? refuse(404, "PROJECT_NOT_FOUND");
  // Starts from an empty list, so this link replaces any the project had.
  const figmaLinks = addFigmaLink([], { fileKey: "kQr7DockMap0002" });
  projects.changeById(service, projectId, { color: BLUE, figmaLinks, updatedAt });

  const lease = findTaskNamed(service, LEASE);
  tasks.changeById(service, lease.id, { projectId, updatedAt: lease.updatedAt });
  // Counted before the inserts, so the new tasks come after the present ones: with 7 team tasks
  // they get positions 7 to 12.
  const first = tasks.all(service).filter(({ team }) => team === place.team).length;
  for (const [index, { start, due, assignee, ...task }] of NEW_TASKS.entries()) {
    // The spread task overrides the defaults above it, such as the status "done" of the measuring.
    // Start and due are compared with undefined because 0 is a real value that means today.
    tasks.insert(service, place, {
      ...OPEN_TO_TEAM,
      lifeContext: "business",
      status: "todo",
      priority: "medium",
      milestone: false,
      ...task,
      projectId,
      position: first + index,
      startDate: start === undefined ? null : inDays(start),
      dueDate: due === undefined ? null : inDays(due),
      assigneeId: assignee && findPerson(service, assignee).id,
      createdAt: pastDay(-9, "09:10"),
      updatedAt: pastDay(-9, "09:10"),
    });
  }
  // Looked up only now, since three of the four tasks were just inserted.
  const chain = CHAIN.map((title) => findTaskNamed(service, title).id);
  // Dropping the first id shifts the list by one, so chain[index] is the task before successorId.
  // Four tasks give three links, the first from the lease to the measuring.
  for (const [index, successorId] of chain.slice(1).entries()) {
    dependencies.insert(service, place, {
      predecessorId: chain[index],
      successorId,
      type: "finish_to_start",
      lagDays: 0,
    });
  }

  // Each existing report gets a period of seven calendar days that ends on the day it was created:
  // the 10th to the 16th for a report from the 16th. The draft below is inserted afterwards and
  // gets no period.
  for (const row of statusReports.all(service).filter(({ record }) => record.projectId === projectId)) {
    const end = startOfDay(row.record.createdAt);
    const period = { periodStart: startOfDay(end, -6), periodEnd: end };
    statusReports.change(service, row, { ...period, updatedAt: row.record.updatedAt });
  }
  statusReports.insert(service, place, {
    projectId,
    authorUserId: place.owner,
    status: "draft",
    health: "on_track",
    summary: "The loading bay is measured.\nThe permit should follow within a week.",
  });
}

/**
 * Finds local midnight and returns it as a UTC string. Date carries days below 1 into the month
 * before, so 3 March with -6 becomes 25 February in a common year. Counting calendar days instead
 * of hours also keeps midnight right when the clocks change.
 */
function startOfDay(instant: string, daysLater = 0): string {
  const date = new Date(instant);
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + daysLater).toISOString();
}

/**
 * The order is needed. New projects start at position 0 and get their real place in the second
 * step, and the third step sets BLUE, which the second would overwrite.
 */
export function seedProjectPlans(service: Service): void {
  addTeamProjects(service);
  orderAndColorProjects(service);
  planOpeningWeekend(service);
}
