import { AuthError, normalizeAuthIpcError } from "@shared/errors/auth-error";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { createClientId } from "@shared/productivity/client-id";
import { getStarterTemplate, isStarterTemplateId } from "@shared/productivity/starter-templates";
import {
  buildCreateProjectFromTemplatePayload,
  buildCreateRoutineFromTemplatePayload,
  buildCreateTaskFromTemplatePayload,
  mergeTemplatePayloadWithCustomization,
  type TemplateCustomization,
} from "@shared/productivity/template-apply";
import {
  type ProjectTemplatePayload,
  type RoutineTemplatePayload,
  type TaskTemplatePayload,
  templateContentSchema,
} from "@shared/productivity/template-content";
import type { TemplateKind } from "@shared/productivity/templates";
import { templateRequests } from "../../core/personal/templates/requests";
import { templatesResource } from "../../core/personal/templates/store";
import { createProject } from "../../core/projects/create/create-project";
import { projectRequests } from "../../core/projects/requests";
import { type ProductivityScope, scopeKey, scopeTeamId } from "../../core/teams/productivity-scope";
import { registerClearableCache } from "../../data/client-caches";
import {
  dispatchProjectsDataChanged,
  dispatchRoutinesDataChanged,
  dispatchTasksDataChanged,
} from "../../data/data-events";
import { isRepetition, makeOnce, makeTitledOnce } from "../../data/lost-answers";
import { trackWrite } from "../../data/pending-writes";
import { refuseInOtherAccount, watchAccount } from "../../data/write-queue";
import { loadTaskCategories } from "../../tasks/categories/use-task-categories";
import { resolveTaskCategoryUuid } from "../../tasks/model/categories";
import { commitTaskListChange } from "../../tasks/store/list-caches";
import { addTask, changeTask, takeAnswer } from "../../tasks/store/list-changes";
import { taskRequests } from "../../tasks/store/requests";
import { routineRequests } from "../routines/requests";
import { appliedBefore, describeApplied, knownTasks } from "./made-records";

/** The state of applying one template. */
interface Application {
  scope: ProductivityScope;
  customization: TemplateCustomization;
  /** The kinds of records that have been created so far. */
  made: Set<TemplateKind>;
  /** Awaits a request. Rejects if the account has changed, so that nothing else is sent. */
  answerOf: <Answer>(request: Promise<Answer>) => Promise<Answer>;
}

/** Creates everything that a template describes. After an error, the records created before stay. */
export async function applyTemplate(scope: ProductivityScope, id: string, customization: TemplateCustomization = {}) {
  const isSameAccount = watchAccount();
  const application: Application = {
    scope,
    customization,
    made: new Set(),
    async answerOf(request) {
      const answer = await request;
      refuseInOtherAccount(isSameAccount);
      return answer;
    },
  };
  try {
    await trackWrite(isStarterTemplateId(id) ? applyStarter(application, id) : applySaved(application, id));
  } finally {
    if (isSameAccount()) {
      announce(application);
    }
  }
}

function announce({ scope, made }: Application) {
  const place = { lifeContext: scope.lifeContext, teamId: scopeTeamId(scope) };
  if (made.has("task")) {
    dispatchTasksDataChanged({ ...place, force: true });
  }
  if (made.has("routine")) {
    dispatchRoutinesDataChanged();
  }
  if (made.has("project")) {
    dispatchProjectsDataChanged(place);
  }
}

/** Empty if the scope isn't a team. */
const sharingOf = ({ scope, customization: { visibility = "private", sharedWithUserIds = [] } }: Application) =>
  scope.kind === "team" ? { visibility, sharedWithUserIds } : {};

/** Tasks and projects also define who can edit them. */
const accessOf = (application: Application) =>
  application.scope.kind === "team"
    ? { ...sharingOf(application), memberAccess: "view" as const, editorUserIds: [] }
    : {};

async function applySaved(application: Application, id: string) {
  const { scope, customization, made, answerOf } = application;
  const { projectId } = customization;
  const template = templatesResource.peek(scope)?.find((other) => other.id === id);
  if (!template) {
    throw new AuthError(getUserErrorMessage("TEMPLATE_NOT_FOUND"), "TEMPLATE_NOT_FOUND");
  }
  const { kind, payload } = templateContentSchema.parse(template);
  const request = {
    overrides: buildOverrides(customization, payload),
    ...(projectId !== undefined && { projectId }),
    ...sharingOf(application),
  };
  const { taskTitle, routineTitle, projectTitle }: TemplateCustomization = { ...payload, ...request.overrides };
  const { kinds } = await answerOf(
    makeOnce({
      key: JSON.stringify(["apply", scopeKey(scope), id, request]),
      ...appliedBefore(scope, kind, taskTitle || routineTitle || projectTitle || template.title),
      send: async () => describeApplied((await templateRequests(scope).apply(id, request)).createdIds),
    }),
  );
  for (const kindMade of kinds) {
    made.add(kindMade);
  }
}

/** Null removes a value of the template. Missing fields keep it. */
function buildOverrides(chosen: TemplateCustomization, own: TemplateCustomization): Record<string, unknown> {
  const ifChanged = (field: keyof TemplateCustomization) => (chosen[field] === own[field] ? undefined : chosen[field]);
  const overrides = {
    taskTitle: chosen.taskTitle?.trim() || undefined,
    routineTitle: chosen.routineTitle?.trim() || undefined,
    projectTitle: chosen.projectTitle?.trim() || undefined,
    taskDescription: chosen.taskDescription,
    includedTaskOrders: chosen.includedTaskOrders,
    priority: ifChanged("priority"),
    defaultDueOffsetDays: ifChanged("defaultDueOffsetDays"),
    projectDescription: ifChanged("projectDescription"),
  };
  return Object.fromEntries(Object.entries(overrides).filter(([, value]) => value !== undefined));
}

/** Creates one record, or adds details to it. */
type Step = (application: Application) => Promise<void>;

interface Plan {
  steps: readonly Step[];
  /** Whether the project that the steps add to still exists. */
  isThere?: (scope: ProductivityScope) => Promise<boolean>;
}

/** Built-in templates that failed halfway, with the steps that remain to be done when the user tries again. */
const unfinished = new Map<string, Plan & { stoppedAt: number }>();
registerClearableCache(() => unfinished.clear());

async function applyStarter(application: Application, id: string) {
  const { scope, customization } = application;
  const key = JSON.stringify([scopeKey(scope), id, customization]);
  const before = unfinished.get(key);
  unfinished.delete(key);
  const goesOn = before && isRepetition(before.stoppedAt) && (await before.isThere?.(scope)) !== false;
  const { steps, ...plan } = goesOn ? before : planStarter(id, customization);
  for (const [index, step] of steps.entries()) {
    try {
      await step(application);
    } catch (failure) {
      if (!isGone(failure)) {
        unfinished.set(key, { ...plan, steps: steps.slice(index), stoppedAt: Date.now() });
      }
      throw failure;
    }
  }
}

const isGone = (failure: unknown) => normalizeAuthIpcError(failure).code.endsWith("_NOT_FOUND");

function planStarter(id: string, customization: TemplateCustomization): Plan {
  const starter = getStarterTemplate(id);
  switch (starter?.kind) {
    case "task": {
      const task = mergeTemplatePayloadWithCustomization("task", starter.payload, customization);
      return { steps: taskSteps(task, () => customization.projectId) };
    }
    case "routine":
      return { steps: [routineStep(mergeTemplatePayloadWithCustomization("routine", starter.payload, customization))] };
    case "project":
      return planProject(mergeTemplatePayloadWithCustomization("project", starter.payload, customization));
    default:
      throw new Error("Starter template not found");
  }
}

function planProject(payload: ProjectTemplatePayload): Plan {
  let projectId: string | undefined;
  async function makeProject(application: Application) {
    const { scope, made, answerOf } = application;
    const { lifeContext: _, ...draft } = buildCreateProjectFromTemplatePayload(payload, scope.lifeContext);
    const project = await answerOf(createProject(scope, { ...draft, ...accessOf(application) }));
    made.add("project");
    projectId = project.id;
  }
  const tasks = payload.taskTemplates.toSorted((one, other) => one.order - other.order);
  return {
    steps: [
      makeProject,
      ...tasks.flatMap((task) => taskSteps(task, () => projectId)),
      ...payload.routineTemplates.map(routineStep),
    ],
    isThere: async (scope) =>
      projectId === undefined ||
      projectRequests(scope)
        .get(projectId)
        .then(
          () => true,
          (failure) => !isGone(failure),
        ),
  };
}

const routineStep =
  (payload: RoutineTemplatePayload): Step =>
  async (application) => {
    const draft = { ...buildCreateRoutineFromTemplatePayload(payload), ...sharingOf(application) };
    await application.answerOf(routineRequests(application.scope).create(draft));
    application.made.add("routine");
  };

function taskSteps(payload: TaskTemplatePayload, projectIdOf: () => string | null | undefined): Step[] {
  let taskId = "";
  async function makeTask(application: Application) {
    const { scope, made, answerOf } = application;
    const requests = taskRequests(scope);
    // A built-in template refers to a category by a key. Find the user's own category with that name.
    const categories = await answerOf(loadTaskCategories(scope.lifeContext));
    const category = categories.length > 0 ? resolveTaskCategoryUuid(payload.category ?? "", categories) : null;
    const draft = buildCreateTaskFromTemplatePayload({ ...payload, category }, scope.lifeContext, {
      projectId: projectIdOf(),
    });
    const access = accessOf(application);
    const task = await answerOf(
      makeTitledOnce({
        key: JSON.stringify(["task", scopeKey(scope), draft, access]),
        known: knownTasks(scope),
        send: () => requests.create(draft, access),
        title: draft.title,
        list: () => requests.listLike(draft.title),
      }),
    );
    made.add("task");
    taskId = task.id;
    commitTaskListChange(addTask(task));
  }
  async function addSubtasks({ scope, made, answerOf }: Application) {
    const subtasks = payload.subtasks.map(({ text, order }) => ({ id: createClientId(), text, done: false, order }));
    const filled = await answerOf(taskRequests(scope).update(taskId, { subtasks }));
    made.add("task");
    commitTaskListChange(changeTask(taskId, takeAnswer(filled, ["subtasks"])));
  }
  return payload.subtasks.length > 0 ? [makeTask, addSubtasks] : [makeTask];
}
