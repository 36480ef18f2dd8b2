import type { NotionSchemaProperty } from "@shared/integrations/work-tools/notion";
import { addDays, dayOf } from "../day-keys";
import { asanaProjects } from "../domains/asana";
import { NOTION_WORKSPACE, notionAccount, notionBindings, notionDatabases } from "../domains/notion";
import { tasks } from "../domains/task-records";
import { trello, trelloAccount, trelloBindings, trelloBoards } from "../domains/trello";
import { NEW_BINDING, toolLinks } from "../outside/work-tool";
import {
  ASANA_MAPPING,
  ASANA_PROJECT,
  NOTION_DATABASE,
  NOTION_MAPPING,
  TRELLO_BOARD,
  TRELLO_MAPPING,
} from "../outside/work-tool-content";
import { toolItems } from "../outside/work-tool-items";
import { refuse } from "../refusal";
import type { Service } from "../state";
import { inDays, pastDay } from "./days";
import { findPerson, findTeamNamed, JONAS, MAJA, SPRING_LAUNCH } from "./people";

const dueIn = (days: number) => addDays(dayOf({ timeZone: null }), days);

/** Notion databases whose only property besides the name is a state. */
const SMALL_DATABASES = [
  "Press contacts",
  "Window displays",
  "Test ride routes",
  "Staff handbook",
  "Supplier visits",
  "Summer market",
  "Spare parts wishlist",
];

const TITLE: NotionSchemaProperty = { name: "Name", type: "title", options: [] };
const STATE: NotionSchemaProperty = { name: "State", type: "status", options: ["Not started", "In progress", "Done"] };
const STATE_MAPPING = { ...NOTION_MAPPING, dueDate: null, priority: null };

/** Fills the work tools with content, whoever connects them. */
export function seedWorkTools(service: Service): void {
  const nobody = { owner: "", team: null };
  const addDatabase = (name: string, more: object) => {
    const dataSourceId = `ds-${name.toLowerCase().replaceAll(" ", "-")}`;
    const databaseId = dataSourceId.replace("ds-", "db-");
    const properties = [TITLE, STATE];
    const record = { dataSourceId, databaseId, name, properties, suggestedMapping: STATE_MAPPING, ...more };
    notionDatabases.insert(service, nobody, { id: dataSourceId, ...record });
    return dataSourceId;
  };
  const addItems = (sourceId: string, items: readonly object[]) =>
    toolItems.insertMany(
      service,
      nobody,
      items.map((item) => ({ sourceId, updatedAt: pastDay(-1, "15:20"), ...item })),
    );

  const weekend = addDatabase(NOTION_DATABASE.name, { ...NOTION_DATABASE, suggestedMapping: NOTION_MAPPING });
  addItems(weekend, [
    {
      id: "page-tent",
      title: "Rent the tent",
      values: { State: "In progress", Priority: "High", Due: dueIn(3) },
    },
    { id: "page-band", title: "Ask the brass band", values: { State: "Not started", Due: dueIn(5) } },
    { id: "page-flyer", title: "Print the flyers", values: { State: "Done", Priority: "Low" } },
  ]);
  const area: NotionSchemaProperty = { name: "Area", type: "select", options: ["Marketing", "Stage"] };
  const ideas = addDatabase("Launch ideas", {
    properties: [TITLE, STATE, area],
    suggestedMapping: { ...STATE_MAPPING, category: { property: "Area" } },
  });
  addItems(ideas, [
    { title: "Free bell with every bike", values: { State: "Not started", Area: "Stage" } },
    { title: "", values: { State: "Not started" } },
  ]);
  // The service suggests no mapping for this database.
  addDatabase("Reading list", {
    properties: [TITLE, { name: "Read", type: "checkbox", options: [] }],
    suggestedMapping: null,
  });
  for (const name of SMALL_DATABASES) {
    addItems(addDatabase(name, {}), [{ title: `First of ${name}`, values: { State: "Not started" } }]);
  }

  trelloBoards.insert(service, nobody, { ...TRELLO_BOARD, id: TRELLO_BOARD.boardId, suggestedMapping: TRELLO_MAPPING });
  addItems(TRELLO_BOARD.boardId, [
    {
      id: "card-hub",
      title: "Rear hub, Mrs. Lund’s city bike",
      column: "list-stand",
      marks: ["label-today"],
      due: inDays(0),
    },
    { id: "card-brakes", title: "Brakes, cargo bike 4", column: "list-waiting", due: inDays(2) },
    { id: "card-light", title: "Dynamo light, school bike", column: "list-stand" },
  ]);

  const { projectGid } = ASANA_PROJECT;
  asanaProjects.insert(service, nobody, { ...ASANA_PROJECT, id: projectGid, suggestedMapping: ASANA_MAPPING });
  addItems(projectGid, [
    { id: "1200601", title: "Helmets from Gothenburg", column: "1200302", marks: ["1200401"], due: dueIn(4) },
    { id: "1200602", title: "Rain covers for cargo bikes", column: "1200301", marks: ["1200402"], due: dueIn(10) },
    { id: "1200603", title: "Locks with a number code", column: "1200303", completed: true },
  ]);
  const market = { ...ASANA_PROJECT, projectGid: "1200201", workspaceGid: "1200101", name: "Harbour market" };
  asanaProjects.insert(service, nobody, { ...market, id: market.projectGid, suggestedMapping: ASANA_MAPPING });
}

/** Connects a Trello board to the team "Workshop". One of its cards was changed on both sides. */
export function seedRepairs(service: Service): void {
  const team = findTeamNamed(service, "Workshop");
  const user = findPerson(service, JONAS);
  trelloAccount.complete({ service, user, team });
  const { boardId, name } = TRELLO_BOARD;
  const draft = { ...NEW_BINDING, lifeContext: team.lifeContext, boardId, name, mapping: TRELLO_MAPPING };
  const rules = { direction: "two_way", conflictPolicy: "ask", createdAt: pastDay(-20, "11:00") };
  const { id } = trelloBindings.insert(service, { owner: user.id, team: team.id }, { ...draft, ...rules });
  const row = trelloBindings.find(service, id) ?? refuse(404, "TRELLO_BINDING_NOT_FOUND");
  trello.sync(service, row);
  const [link] = toolLinks.all(service).filter(({ record }) => record.bindingId === id);
  toolItems.changeById(service, link?.record.itemId ?? "", {
    title: "Rear hub and chain, Mrs. Lund’s city bike",
    column: "list-ready",
    updatedAt: pastDay(0, "07:50"),
  });
  tasks.changeById(service, link?.record.taskId ?? "", {
    title: "Rear hub, Mrs. Lund (call her first)",
    updatedAt: pastDay(0, "07:20"),
  });
  trello.sync(service, row);
}

/** Connects two Notion databases to the team "Spring launch". Nothing has been imported from them yet. */
export function seedLaunchDatabases(service: Service): void {
  const team = findTeamNamed(service, SPRING_LAUNCH);
  const user = findPerson(service, MAJA);
  notionAccount.complete({ service, user, team });
  for (const [name, syncEnabled] of [["Press contacts", true] as const, ["Window displays", false] as const]) {
    const database = notionDatabases.all(service).find(({ record }) => record.name === name)?.record;
    notionBindings.insert(
      service,
      { owner: user.id, team: team.id },
      {
        ...NEW_BINDING,
        ...NOTION_WORKSPACE,
        name,
        databaseId: database?.databaseId,
        dataSourceId: database?.dataSourceId,
        lifeContext: team.lifeContext,
        syncEnabled,
        direction: "import_only",
        conflictPolicy: "newest_wins",
        mapping: STATE_MAPPING,
        lastFullSyncAt: syncEnabled ? pastDay(0, "06:30") : null,
        createdAt: pastDay(-12, "13:10"),
      },
    );
  }
}
