import { parseJson } from "@shared/common/parse-json";
import { fieldsOf, readField } from "@shared/common/read-field";
import { createScopedPreference } from "../../../data/scoped-storage";
import { DASHBOARD_CANVAS_COLS, DEFAULT_HIDDEN, DEFAULT_WIDGET_ORDER, isWidgetId, type WidgetId } from "./catalogue";
import {
  appendInFirstSlot,
  clampLayoutItem,
  createLayoutItem,
  type DashboardLayout,
  type DashboardLayoutItem,
} from "./layout";

const DASHBOARD_LAYOUT_VERSION = 6;

export interface DashboardLayoutPrefs {
  hidden: readonly WidgetId[];
  layout: DashboardLayout;
}

/** The same board for both life contexts. Older formats are converted when reading, but not written back. */
export const dashboardLayoutPrefs = createScopedPreference<DashboardLayoutPrefs>(
  "tarnivex:dashboard-layout:combined",
  parseLayoutPrefs,
  ({ hidden, layout }) => JSON.stringify({ hidden, layout, version: DASHBOARD_LAYOUT_VERSION }),
);

/** Checked by hand: every start reads it, and would load the schemas' library for this alone. */
export function parseLayoutPrefs(text: string | null): DashboardLayoutPrefs {
  const { version = null, hidden = null, order = null, layout, sizes } = fieldsOf(parseJson(text));
  const isWhole =
    (version === null || typeof version === "number") &&
    (hidden === null || Array.isArray(hidden)) &&
    (order === null || Array.isArray(order)) &&
    !(Array.isArray(layout) && layout.includes(null));
  return isWhole ? migrateLayoutPrefs({ version: version ?? 1, hidden, order, layout, sizes }) : defaultLayoutPrefs();
}

const defaultLayoutPrefs = (): DashboardLayoutPrefs => ({
  hidden: DEFAULT_HIDDEN,
  layout: pack(DEFAULT_WIDGET_ORDER.filter((id) => !DEFAULT_HIDDEN.includes(id)).map(createLayoutItem)),
});

const pack = (items: DashboardLayout) => items.reduce(appendInFirstSlot, []);

interface StoredPrefs {
  version: number;
  hidden: readonly unknown[] | null;
  order: readonly unknown[] | null;
  layout: unknown;
  sizes: unknown;
}

function migrateLayoutPrefs({ version, layout, sizes, ...stored }: StoredPrefs): DashboardLayoutPrefs {
  if (version < 2 && !stored.hidden?.length) {
    return defaultLayoutPrefs();
  }
  const storedHidden = stored.hidden?.filter(isWidgetId);
  if (Array.isArray(layout) && [4, 5, DASHBOARD_LAYOUT_VERSION].includes(version)) {
    const items = sanitizeLayout(layout.flatMap((entry) => readItem(entry, version === 4 ? "id" : "type") ?? []));
    return {
      hidden: storedHidden ?? DEFAULT_HIDDEN,
      layout: version === 5 ? repairStaleDefaultLayoutHeights(items) : items,
    };
  }
  const order = stored.order?.filter(isWidgetId) ?? DEFAULT_WIDGET_ORDER;
  const hidden =
    storedHidden ?? [...new Set([...DEFAULT_HIDDEN, ...DEFAULT_WIDGET_ORDER])].filter((id) => !order.includes(id));
  const visible = order.filter((id) => !hidden.includes(id));
  return { hidden, layout: sanitizeLayout(pack(visible.map((id) => withOrderFormSize(id, readField(sizes, id))))) };
}

function readItem(entry: unknown, typeField: "id" | "type"): DashboardLayoutItem | undefined {
  const type = readField(entry, typeField);
  const identity = isWidgetId(type) ? { instanceId: type, type } : readPin(entry);
  const { x, y, w, h } = fieldsOf(entry);
  return identity && isCell(x) && isCell(y) && isCell(w) && isCell(h)
    ? { ...identity, x: Math.round(x), y: Math.round(y), w: Math.round(w), h: Math.round(h) }
    : undefined;
}

const isCell = (value: unknown): value is number => Number.isFinite(value);
const isId = (value: unknown): value is string => typeof value === "string" && value !== "";

function readPin(entry: unknown): Pick<DashboardLayoutItem, "instanceId" | "type" | "config"> | null {
  const { instanceId, type, config } = fieldsOf(entry);
  const projectId = readField(config, "projectId");
  return type === "project_pin" && isId(instanceId) && isId(projectId)
    ? { instanceId, type, config: { projectId } }
    : null;
}

/** If two items have the same id, the first one counts. */
const sanitizeLayout = (layout: DashboardLayout): DashboardLayout =>
  layout
    .filter((item) => layout.find(({ instanceId }) => instanceId === item.instanceId) === item)
    .map(clampLayoutItem);

/** Until version 3, a widget was one or two columns wide and one or two rows high. */
function withOrderFormSize(id: WidgetId, size: unknown): DashboardLayoutItem {
  const item = createLayoutItem(id);
  return {
    ...item,
    w: readField(size, "cols") === 2 ? DASHBOARD_CANVAS_COLS : Math.min(item.w, 12),
    h: readField(size, "rows") === 2 ? Math.max(2 * item.h, 8) : item.h,
  };
}

/** Version 5 stored a default board whose tasks widget was too short. Correct it. */
function repairStaleDefaultLayoutHeights(layout: DashboardLayout): DashboardLayout {
  const [planning, tasks, upcoming, progress] = DEFAULT_WIDGET_ORDER.map((id) =>
    layout.find(({ type }) => type === id),
  );
  if (layout.length !== 4 || !planning || !tasks || !upcoming || !progress) {
    return layout;
  }
  const h = progress.y + progress.h - tasks.y;
  const isStale = h > tasks.h && tasks.h < createLayoutItem(tasks.type).h;
  return layout.map((item) => (isStale && item === tasks ? clampLayoutItem({ ...item, h }) : item));
}
