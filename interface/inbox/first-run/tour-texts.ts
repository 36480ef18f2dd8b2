import { msg } from "@shared/i18n/msg";
import type { ProductTourAction } from "../../core/inbox/tour/context";
import type { ProductTourStepId } from "./tour-steps";

/** The texts below the titles are English in every language. */
export const TOUR_TEXTS: Readonly<Record<ProductTourStepId, { title: string; body: string }>> = {
  welcome: {
    title: msg("Welcome to Tarnivex"),
    body: "A quick tour of your workspace: Today, Tasks, Inbox, and more.",
  },
  home: {
    title: msg("Today"),
    body: "Your day in one list. Switch between List and Widgets in the top bar to see it as cards.",
  },
  tasks: { title: msg("Tasks"), body: "Every personal task in one place, as a list or a board." },
  "tasks-create": { title: msg("Create a task"), body: "Click New task or press C to open the task form." },
  "tasks-form": {
    title: msg("Name your task"),
    body: "Add a title and optional due date. You can fill in more details later.",
  },
  "tasks-save": {
    title: msg("Save your task"),
    body: "Create task saves it to your list so you can track it from any view.",
  },
  inbox: { title: msg("Inbox"), body: "Mentions, reminders, and updates land here so nothing gets lost." },
  insights: { title: msg("Insights"), body: "See how your productivity trends over time." },
  search: { title: msg("Search"), body: "Jump anywhere fast: pages, tasks, and more from the command palette." },
  teams: { title: msg("Teams"), body: "Switch between Personal, Business, your teams, and your company here." },
  finish: {
    title: msg("You're ready"),
    body: "Explore at your own pace. Replay this tour anytime from Settings → Preferences.",
  },
};

export const INTERACTION_HINTS: Readonly<Record<ProductTourAction, string>> = {
  "open-task-create": msg("Open the task form, or skip this step."),
  "save-task": msg("Save your task, or skip this step."),
};
