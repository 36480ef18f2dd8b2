import type { LifeContext } from "../common/life-context";
import { DEFAULT_TEMPLATE_PROJECT_COLOR, type TemplateContent } from "./template-content";
import type { TemplateKind } from "./templates";

export const STARTER_TEMPLATE_ID_PREFIX = "starter:";

type StarterTemplate = TemplateContent & {
  id: `${typeof STARTER_TEMPLATE_ID_PREFIX}${string}`;
  title: string;
  description: string;
  longDescription: string;
  highlights: readonly string[];
  lifeContexts: readonly LifeContext[];
};

const EVERYWHERE = ["personal", "business"] as const;

const inOrder = (...texts: string[]) => texts.map((text, order) => ({ text, order }));

type ProjectTask = [taskTitle: string, category: "pm" | "prod" | "growth", priority: "high" | "medium"];

const projectTasks = (...tasks: ProjectTask[]) =>
  tasks.map(([taskTitle, category, priority], order) => ({
    taskTitle,
    taskDescription: null,
    category,
    priority,
    tags: [],
    subtasks: [],
    defaultDueOffsetDays: null,
    order,
  }));

/** These templates only exist in the client. It creates their items itself when one is applied. */
export const STARTER_TEMPLATES: readonly StarterTemplate[] = [
  {
    id: "starter:weekly-review",
    kind: "task",
    title: "Weekly review",
    description: "Look back on the week and decide what the next one is for.",
    longDescription:
      "Close the week with a clear head. Go through what got done, tidy up what is still open and choose the few things that matter most next week.",
    highlights: ["Clears loose ends", "Sets next week's priorities", "Takes about 30 minutes"],
    lifeContexts: EVERYWHERE,
    payload: {
      taskTitle: "Weekly review",
      taskDescription: "Review the past week and plan the next one.",
      category: "pm",
      priority: "medium",
      tags: ["review", "planning"],
      subtasks: inOrder(
        "Go through finished and open tasks",
        "Reschedule what slipped",
        "Choose next week's top three",
      ),
      defaultDueOffsetDays: 7,
    },
  },
  {
    id: "starter:client-follow-up",
    kind: "task",
    title: "Client follow-up",
    description: "Get back to a client while the conversation is still fresh.",
    longDescription:
      "Keep the momentum after a meeting or a call. Sum up what was agreed, send it to the client and fix the next step before it is forgotten.",
    highlights: ["Keeps promises visible", "Puts agreements in writing", "Ends with a next step"],
    lifeContexts: ["business"],
    payload: {
      taskTitle: "Client follow-up",
      taskDescription: "Send the client a summary and agree on the next step.",
      category: "growth",
      priority: "high",
      tags: ["client"],
      subtasks: inOrder("Sum up the last conversation", "Send the follow-up message", "Schedule the next step"),
      defaultDueOffsetDays: 2,
    },
  },
  {
    id: "starter:deep-work-block",
    kind: "task",
    title: "Deep work block",
    description: "Reserve undisturbed time for one demanding piece of work.",
    longDescription:
      "Make room for the work that needs your full attention. Decide on one outcome, shut out interruptions and note where to pick up again.",
    highlights: ["One clear outcome", "No interruptions", "An easy restart"],
    lifeContexts: EVERYWHERE,
    payload: {
      taskTitle: "Deep work block",
      taskDescription: "Work on one important thing without interruptions.",
      category: "prod",
      priority: "high",
      tags: ["focus"],
      subtasks: inOrder("Define the outcome", "Silence notifications", "Note where to continue"),
      defaultDueOffsetDays: 1,
    },
  },
  {
    id: "starter:morning-startup",
    kind: "routine",
    title: "Morning startup",
    description: "Begin the day with a plan instead of your inbox.",
    longDescription:
      "Start the day on your own terms. See what is ahead, choose what matters most and begin with it before messages take over.",
    highlights: ["A calm start", "A clear top priority", "Three short steps"],
    lifeContexts: EVERYWHERE,
    payload: {
      routineTitle: "Morning startup",
      timeOfDay: "morning",
      steps: inOrder("Check today's calendar", "Choose the most important task", "Start on it"),
    },
  },
  {
    id: "starter:evening-shutdown",
    kind: "routine",
    title: "Evening shutdown",
    description: "Finish the day's work and leave it behind.",
    longDescription:
      "Draw a line under the day. Write down what is still on your mind, prepare tomorrow and enjoy the evening without open questions.",
    highlights: ["Nothing left on your mind", "Tomorrow is prepared", "A clear end to the day"],
    lifeContexts: EVERYWHERE,
    payload: {
      routineTitle: "Evening shutdown",
      timeOfDay: "evening",
      steps: inOrder("Write down loose ends", "Look at tomorrow's tasks", "Clear your desk"),
    },
  },
  {
    id: "starter:weekly-planning",
    kind: "routine",
    title: "Weekly planning ritual",
    description: "Give the coming week a shape that fits your life.",
    longDescription:
      "Take a quiet moment to plan ahead. Look at your appointments, keep time for what is good for you and set the goals of the week.",
    highlights: ["Fits any time of the day", "Leaves room for yourself", "Connects days with goals"],
    lifeContexts: ["personal"],
    payload: {
      routineTitle: "Weekly planning ritual",
      timeOfDay: "anytime",
      steps: inOrder("Look through the coming week", "Reserve time for yourself", "Set the week's goals"),
    },
  },
  {
    id: "starter:product-launch",
    kind: "project",
    title: "Product launch",
    description: "Bring a new product to its customers, step by step.",
    longDescription:
      "Cover the essentials of a launch from the first scope to the look back. Add your own tasks as the plan takes shape.",
    highlights: ["From scope to review", "Product and marketing together", "Ready to share with a team"],
    lifeContexts: ["business"],
    payload: {
      projectTitle: "Product launch",
      projectDescription: "Plan, announce and review the launch of a new product.",
      projectColor: DEFAULT_TEMPLATE_PROJECT_COLOR,
      taskTemplates: projectTasks(
        ["Define the launch scope", "prod", "high"],
        ["Test the release", "prod", "medium"],
        ["Prepare the announcement", "growth", "high"],
        ["Review the launch", "pm", "medium"],
      ),
      routineTemplates: [],
    },
  },
  {
    id: "starter:content-calendar",
    kind: "project",
    title: "Content calendar",
    description: "Plan what you publish and keep a steady pace.",
    longDescription:
      "Turn ideas into a schedule that you can keep. Collect topics, write the first pieces and set the dates on which they appear.",
    highlights: ["Ideas in one place", "A steady pace", "Works for a blog or a newsletter"],
    lifeContexts: EVERYWHERE,
    payload: {
      projectTitle: "Content calendar",
      projectDescription: "Collect, write and schedule what you want to publish.",
      projectColor: DEFAULT_TEMPLATE_PROJECT_COLOR,
      taskTemplates: projectTasks(
        ["Collect topic ideas", "prod", "medium"],
        ["Write the first piece", "prod", "high"],
        ["Schedule the publication dates", "pm", "medium"],
      ),
      routineTemplates: [],
    },
  },
];

export const isStarterTemplateId = (id: string): boolean => id.startsWith(STARTER_TEMPLATE_ID_PREFIX);

export const getStarterTemplate = (id: string): StarterTemplate | null =>
  STARTER_TEMPLATES.find((template) => template.id === id) ?? null;

export const filterStarterTemplates = (kind: TemplateKind, lifeContext: LifeContext): StarterTemplate[] =>
  STARTER_TEMPLATES.filter((template) => template.kind === kind && template.lifeContexts.includes(lifeContext));
