/*
 * Stores a small set of templates and saved filters for Maja, then one more template that she
 * shares with the Spring launch team. The constants hold the content, and the function at the end
 * adds the place and the position. Maja's account and the team have to exist already, since both
 * lookups refuse when they find nothing.
 */
import type { TemplateKind } from "@shared/productivity/templates";
import { savedFilters } from "../domains/saved-filters";
import { templates } from "../domains/templates";
import type { Service } from "../state";
import { findPerson, findTeamNamed, MAJA, SPRING_LAUNCH } from "./people";

/**
 * The type leaves the payload open, because its fields differ by kind: a task template has
 * subtasks, a project template has task templates and a routine template has steps.
 */
interface TemplateSeed {
  kind: TemplateKind;
  title: string;
  description?: string;
  lifeContext: string;
  payload: object;
}

/**
 * The order here counts: the index in this array becomes the position of the template, so "Bike
 * service" gets 0 and "Sunday evening" gets 2.
 */
const TEMPLATES: TemplateSeed[] = [
  {
    kind: "task",
    title: "Bike service",
    description: "What we check on every bike.",
    lifeContext: "business",
    payload: {
      taskTitle: "Service a customer’s bike",
      priority: "medium",
      tags: ["workshop"],
      subtasks: ["Brakes", "Gears", "Tyres", "Lights"].map((text, order) => ({ text, order })),
      defaultDueOffsetDays: 2,
    },
  },
  {
    kind: "project",
    title: "Repair evening",
    lifeContext: "business",
    payload: {
      projectTitle: "Repair evening",
      projectColor: "#d97706",
      taskTemplates: ["Invite the neighbours", "Prepare the stands", "Buy drinks"].map((taskTitle, order) => ({
        taskTitle,
        order,
        priority: "medium",
      })),
      routineTemplates: [],
    },
  },
  {
    kind: "routine",
    title: "Sunday evening",
    lifeContext: "personal",
    payload: {
      routineTitle: "Sunday evening",
      timeOfDay: "19:30",
      steps: ["Pack Elsa’s bag", "Lay out the clothes", "Look at the week"].map((text, order) => ({ text, order })),
    },
  },
];

/**
 * Kept out of TEMPLATES because it goes to the team and needs the sharing fields as well.
 */
const WELCOME: TemplateSeed = {
  kind: "task",
  title: "New helper",
  lifeContext: "business",
  payload: {
    taskTitle: "Show a new helper around",
    priority: "high",
    tags: [],
    subtasks: ["Keys", "Price list", "Emergency numbers"].map((text, order) => ({ text, order })),
  },
};

const FILTERS = [
  { name: "Urgent", lifeContext: "business", spec: { priority: "urgent" } },
  { name: "In progress", lifeContext: "business", spec: { status: "inprogress" } },
  { name: "High priority", lifeContext: "personal", spec: { priority: "high" } },
];

export function seedNotebook(service: Service): void {
  const personal = { owner: findPerson(service, MAJA).id, team: null };
  TEMPLATES.forEach((template, position) => {
    templates.insert(service, personal, { ...template, position });
  });
  FILTERS.forEach((filter, position) => {
    savedFilters.insert(service, personal, { ...filter, position });
  });
  // The position is fixed at 0 here, as this is the only template put into the team.
  const shared = { scope: "team", visibility: "public", sharedWithUserIds: [], position: 0 };
  const team = findTeamNamed(service, SPRING_LAUNCH).id;
  // Maja stays the owner; only the team of the place changes from null to the id of Spring launch.
  templates.insert(service, { ...personal, team }, { ...WELCOME, ...shared });
}
