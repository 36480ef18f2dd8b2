import { readField } from "@shared/common/read-field";
import { z } from "zod";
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

const list = z.array(z.unknown()).nullish();
const storedSchema = z.object({
  version: z.number().nullish(),
  hidden: list,
  order: list,
  layout: z.unknown().optional(),
  sizes: z.unknown().optional(),
});

const cell = z.number().transform(Math.round);
const rectSchema = z.object({ x: cell, y: cell, w: cell, h: cell });
const pinSchema = z.object({
  instanceId: z.string().min(1),
  type: z.literal("project_pin"),
  config: z.object({ projectId: z.string().min(1) }),
});

export function parseLayoutPrefs(text: string | null): DashboardLayoutPrefs {
  try {
    return migrateLayoutPrefs(storedSchema.parse(JSON.parse(text ?? "")));
  } catch {
    return defaultLayoutPrefs();
  }
}

const defaultLayoutPrefs = (): DashboardLayoutPrefs => ({
  hidden: DEFAULT_HIDDEN,
  layout: pack(DEFAULT_WIDGET_ORDER.filter((id) => !DEFAULT_HIDDEN.includes(id)).map(createLayoutItem)),
});

const pack = (items: DashboardLayout) => items.reduce(appendInFirstSlot, []);

function migrateLayoutPrefs(stored: z.infer<typeof storedSchema>): DashboardLayoutPrefs {
  const { layout, sizes } = stored;
  const version = stored.version ?? 1;
  if (version < 2 && !stored.hidden?.length) {
    return defaultLayoutPrefs();
  }
  const storedHidden = stored.hidden?.filter(isWidgetId);
  if (Array.isArray(layout) && [4, 5, DASHBOARD_LAYOUT_VERSION].includes(version)) {
    const entries = z.array(z.unknown().refine((entry) => entry !== null)).parse(layout);
    const items = sanitizeLayout(entries.flatMap((entry) => readItem(entry, version === 4 ? "id" : "type") ?? []));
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
  const identity = isWidgetId(type) ? { instanceId: type, type } : pinSchema.safeParse(entry).data;
  const rect = rectSchema.safeParse(entry).data;
  return identity && rect && { ...identity, ...rect };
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
