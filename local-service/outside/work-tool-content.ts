/*
 * Describes a Notion database, a Trello board and an Asana project, each with a mapping that tells
 * how its entries become tasks. The mappings refer to the descriptions by name or by id, so a
 * change to an option, list or section on one side has to be repeated on the other.
 */
import type { AsanaProjectSchema } from "@shared/integrations/work-tools/asana";
import type { NotionDataSourceSchema } from "@shared/integrations/work-tools/notion";
import type { TrelloBoardSchema } from "@shared/integrations/work-tools/trello";

export const NOTION_DATABASE: NotionDataSourceSchema = {
  dataSourceId: "ds-opening-weekend",
  databaseId: "db-opening-weekend",
  name: "Opening weekend",
  properties: [
    { name: "Name", type: "title", options: [] },
    { name: "State", type: "status", options: ["Not started", "In progress", "Done"] },
    { name: "Due", type: "date", options: [] },
    { name: "Priority", type: "select", options: ["High", "Medium", "Low"] },
  ],
};
export const NOTION_MAPPING = {
  title: { property: "Name" },
  done: {
    kind: "status" as const,
    property: "State",
    todo: ["Not started"],
    inprogress: ["In progress"],
    done: ["Done"],
  },
  dueDate: { property: "Due" },
  priority: {
    kind: "select" as const,
    property: "Priority",
    urgent: [],
    high: ["High"],
    medium: ["Medium"],
    low: ["Low"],
  },
  category: null,
};
export const TRELLO_BOARD: TrelloBoardSchema = {
  boardId: "board-repairs",
  name: "Workshop repairs",
  lists: [
    { id: "list-waiting", name: "Waiting" },
    { id: "list-stand", name: "On the stand" },
    { id: "list-ready", name: "Ready" },
  ],
  labels: [
    { id: "label-today", name: "Today", color: "red" },
    { id: "label-parts", name: "Needs parts", color: "yellow" },
  ],
};
/**
 * A card with label-today is urgent. label-parts belongs to no level, so on its own it gives no
 * priority. Because of dueCompleteDone, a completed card is done even while it is in list-stand.
 */
export const TRELLO_MAPPING = {
  lists: { "list-waiting": "todo" as const, "list-stand": "inprogress" as const, "list-ready": "done" as const },
  priority: { urgent: ["label-today"], high: [], medium: [], low: [] },
  category: null,
  dueDate: true,
  dueCompleteDone: true,
};
export const ASANA_PROJECT: AsanaProjectSchema = {
  projectGid: "1200200",
  workspaceGid: "1200100",
  name: "New suppliers",
  sections: [
    { gid: "1200301", name: "To contact" },
    { gid: "1200302", name: "In talks" },
    { gid: "1200303", name: "Signed" },
  ],
  priorityFields: [
    {
      gid: "1200400",
      name: "Priority",
      options: [
        { gid: "1200401", name: "High", color: "red" },
        { gid: "1200402", name: "Low", color: "aqua" },
      ],
    },
  ],
  tags: [{ gid: "1200501", name: "Helmets", color: null }],
};
/**
 * The ids in the priority lists are those of the field's options, which a task carries among its
 * marks. As urgent and medium are empty, no task is read with these levels.
 */
export const ASANA_MAPPING = {
  sections: { "1200301": "todo" as const, "1200302": "inprogress" as const, "1200303": "done" as const },
  priority: { fieldGid: "1200400", urgent: [], high: ["1200401"], medium: [], low: ["1200402"] },
  category: null,
  dueDate: true,
  completedDone: true,
};
