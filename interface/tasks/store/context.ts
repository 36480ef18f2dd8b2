import type { LifeContext } from "@shared/common/life-context";
import type { CloudDriveFile } from "@shared/integrations/cloud-drives";
import type { SavedFile } from "@shared/ipc/transfer-requests";
import type {
  CreateFigmaLinkRequest,
  CreateGithubLinkRequest,
  CreateTaskMeetingRequest,
  DriveLink,
  DriveLinkKind,
  FigmaLink,
  GithubLink,
  MeetingLink,
} from "@shared/productivity/task-links";
import type { CreateTeamTaskRequest, Task, TaskStatus, UpdateTaskRequest } from "@shared/productivity/tasks";
import type { Channel } from "@shared/teams/channels";
import { provided } from "../../base/provided";
import type { CalendarMode } from "../../core/calendar/address";
import type { FailureResult } from "../../data/failure-result";
import type { TaskCategoryOption } from "../categories/use-task-categories";
import type { AssigneeOption } from "../model/assignees";
import type { TaskView } from "../model/constants";
import type { TaskDisplayContext } from "../model/display";
import type { TaskCreatePayloads } from "../model/draft";
import type { TaskPriorityFilter } from "../model/filtering";
import type { TaskFormValues } from "../model/form-values";
import type { TaskGroupBy } from "../model/grouping";
import type { TaskSortDir, TaskSortKey } from "../model/sorting";
import type { CalendarColorMode } from "./preferences";
import type { TaskScopeMeta } from "./scope";

/** The nearest store. Whoever reads it is drawn anew with every change of the list, the view or the panel. */
export const [TasksContext, useTasks] = provided<TasksContextValue>("useTasks", "TasksProvider");

/** The same actions alone. This value never changes, so rows and cards read it without being drawn anew. */
export const [TaskStoreActionsContext, useTaskStoreActions] = provided<TaskStoreActions>(
  "useTaskStoreActions",
  "TasksProvider",
);

// What changes with every key press stands apart, so that typing draws no list.
export const [TaskSearchContext, useTaskSearch] = provided<{ search: string }>("useTaskSearch", "TasksProvider");
export const [TaskPanelInputsContext, useTaskPanelInputs] = provided<TaskPanelInputs>(
  "useTaskPanelInputs",
  "TasksProvider",
);

export interface TasksContextValue extends TaskStoreActions, TaskViewState {
  /** A task that hasn't changed keeps its identity, across writes and refreshes. */
  tasks: readonly Task[];
  isInitialLoading: boolean;
  isRefreshing: boolean;
  /** `tasks` are only the first page of a long list that is still being read. */
  isPartial: boolean;
  /** The list was read, whatever has failed since. */
  hasList: boolean;
  error: string | null;
  lifeContext: LifeContext;
  assigneeOptions: readonly AssigneeOption[];
  readonly existingTags: readonly string[];

  scopeMeta: TaskScopeMeta;
  teamChannels: readonly Channel[];
  taskDisplayContext: TaskDisplayContext | undefined;
  showAssignee: boolean;
  /** The shell draws this store's new-task form; every other store's screen draws its own. */
  composeInShell: boolean;
  /** The store holds this project's tasks only. */
  lockedProjectId: string | undefined;

  canReorderList: boolean;
  canDragTask: (task: Task) => boolean;
  /** The search text once the typing has paused. As typed: `useTaskSearch`. */
  filterSearch: string;

  selectedId: string | null;
  /** The open task: from the list, or kept beside it when it belongs to another. */
  selectedTask: Task | null;
  /** The open task isn't in the list and is being fetched. */
  isLoadingSelected: boolean;
  /** Keeps its identity while the form is open. */
  formState: TaskFormState | null;
  formError: string | null;
  isSavingForm: boolean;
  /** What was sent with "Create another" and could not be saved, until the form takes it back. */
  unsentForm: TaskFormValues | null;

  categories: readonly TaskCategoryOption[];
  categoriesLoading: boolean;
  categoriesError: string | null;
}

export interface TaskStoreActions extends TaskWrites, TaskItemWrites, TaskViewActions, TaskPanelActions {
  /** Asks the service unless told `force: false`. Never rejects. */
  refresh: (options?: { force?: boolean }) => Promise<void>;
  /** The task as it stands now, in the list or beside it. For handlers, not for drawing. */
  getTask: (id: string) => Task | undefined;
  loadTaskById: (id: string) => Promise<Task | null>;
  categoryActions: TaskCategoryActions;
}

/** Without a life context it is the store's own; the sharing fields count in a team only. */
export type CreateTaskData = CreateTeamTaskRequest & { lifeContext?: LifeContext };

/** They reject after taking their own change back. Only creating and deleting tell of a failure themselves. */
export interface TaskWrites {
  createTask: (data: CreateTaskData) => Promise<Task>;
  /** Creates, sends what a create request can't carry, and says so: `message`, or that details were not saved. */
  createTaskWithFollowUp: (request: TaskCreatePayloads<CreateTaskData>, message?: string) => Promise<Task>;
  /** Shows when answered. Waits for the task's earlier writes. The patch may bring its own `expected`. */
  updateTask: (id: string, patch: UpdateTaskRequest, options?: { replaceInList?: boolean }) => Promise<Task>;
  setTaskStatus: (id: string, status: TaskStatus) => Promise<Task>;
  toggleTaskStatus: (task: Task) => Promise<Task>;
  moveTaskToGroup: (
    id: string,
    groupBy: TaskGroupBy,
    groupKey: string,
    referenceDate: Date,
  ) => Promise<Task | undefined>;
  /** Takes the indices as a sortable list reports them, also for a block that moves down. */
  reorderTasks: (
    orderedIds: readonly string[],
    fromIndex: number,
    toIndex: number,
    dragIds?: readonly string[],
  ) => Promise<void>;
  /** Hides at once and offers "Undo"; the requests follow later. */
  deleteTasks: (ids: readonly string[]) => void;
  deleteTask: (id: string) => void;
}

export type TaskLinkResult = { ok: true; task: Task } | FailureResult;

/** Writes of what hangs on a task. */
export interface TaskItemWrites {
  addComment: (taskId: string, text: string) => Promise<Task>;
  deleteComment: (taskId: string, commentId: string) => Promise<Task>;
  /** Tells of its own success and failure. */
  uploadAttachment: (taskId: string, file: File) => Promise<Task>;
  /** For the user's "Cancel". An upload that ends as cancelled without this is told as a failure. */
  cancelAttachmentUpload: () => Promise<void>;
  deleteAttachment: (taskId: string, attachmentId: string) => Promise<Task>;
  downloadAttachment: (url: string, filename: string) => Promise<SavedFile>;
  linkDriveFile: (taskId: string, kind: DriveLinkKind, file: CloudDriveFile, connectionId: string) => Promise<Task>;
  unlinkDriveFile: (taskId: string, link: DriveLink) => Promise<Task>;
  linkGithubItem: (taskId: string, request: CreateGithubLinkRequest) => Promise<TaskLinkResult>;
  unlinkGithubItem: (taskId: string, link: GithubLink) => Promise<Task>;
  addMeetingLink: (taskId: string, url: string) => Promise<TaskLinkResult>;
  /** Answers nothing when the link was gone already. */
  removeMeetingLink: (taskId: string, link: MeetingLink) => Promise<Task | undefined>;
  createMeeting: (taskId: string, request: CreateTaskMeetingRequest) => Promise<TaskLinkResult>;
  addFigmaLink: (taskId: string, request: CreateFigmaLinkRequest) => Promise<TaskLinkResult>;
  removeFigmaLink: (taskId: string, link: FigmaLink) => Promise<Task | undefined>;
}

export interface TaskViewState {
  view: TaskView;
  groupBy: TaskGroupBy;
  sortKey: TaskSortKey;
  sortDir: TaskSortDir;
  /** Of the tasks within a group of the list or the board. Unlike the table they start in manual order. */
  groupSortKey: TaskSortKey;
  calMode: CalendarMode;
  calAnchor: Date;
  calendarColorMode: CalendarColorMode;
  dragId: string | null;
  /** "all" or a category's id. */
  filterCat: string;
  filterPriority: TaskPriorityFilter;
  filterTags: readonly string[];
  filterProjectId: string | null;
  filterAssigneeId: string | null;
  /** Only these are shown, such as the blocked tasks of a project. */
  filterTaskIds: ReadonlySet<string> | null;
  includeCompleted: boolean;
  categoriesOpen: boolean;
}

type Setters<State> = { [Field in keyof State & string as `set${Capitalize<Field>}`]: (value: State[Field]) => void };

export interface TaskViewActions extends Setters<Omit<TaskViewState, "sortKey" | "sortDir" | "groupSortKey">> {
  setSearch: (text: string) => void;
  toggleSort: (key: TaskSortKey) => void;
  selectSortKey: (key: TaskSortKey) => void;
  toggleFilterTag: (tag: string) => void;
  /** The search stays, and so does a locked project. */
  clearFilters: () => void;
}

export interface TaskFormState {
  values: TaskFormValues;
}

export interface TaskPanelInputs {
  subInput: string;
  tagInput: string;
  comInput: string;
}

export interface TaskPanelActions extends Setters<TaskPanelInputs> {
  /** Fetches a task that the list lacks. */
  openTask: (id: string) => void;
  closePanel: () => void;
  deleteSelected: () => void;
  startCreate: () => void;
  openDraftWithDueDate: (dateKey: string, time?: string) => void;
  startCreateInGroup: (groupBy: TaskGroupBy, groupKey: string, referenceDate: Date) => void;
  closeForm: () => void;
  /** Never rejects: a failure becomes `formError`. With `createAnother` the form starts afresh at once. */
  submitForm: (values: TaskFormValues, options?: { createAnother?: boolean }) => Promise<void>;
  takeUnsentForm: () => TaskFormValues | null;
  /** Empties the input at once. A failure puts the text back, with its own task, and rejects. */
  addCommentFromInput: () => Promise<void>;
  toggleSubtask: (taskId: string, subtaskIndex: number) => Promise<void>;
}

export interface TaskCategoryActions {
  refresh: () => Promise<void>;
  create: (data: { name: string; color: string }) => Promise<TaskCategoryOption>;
  update: (id: string, data: { name: string } | { color: string }) => Promise<TaskCategoryOption>;
  delete: (id: string) => Promise<void>;
}
