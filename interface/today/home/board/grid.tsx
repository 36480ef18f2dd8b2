/*
 * Shows the layout items as widgets in a grid that can be dragged and resized in edit mode. Items
 * are converted to the grid's format for display, and converted back when a drag or resize stops.
 * Only a real difference is then passed on through `changeCanvasLayout`. Nothing is drawn in the
 * container until its width is known.
 */
import { memo, type RefCallback, useCallback, useMemo, useState } from "react";
import { GridLayout, type Layout, verticalCompactor } from "react-grid-layout";
import { classNames } from "../../../kit/class-names";
import { WIDGETS } from "../widgets/registry";
import { changeCanvasLayout } from "./actions";
import { DASHBOARD_CANVAS_COLS, layoutItemLimits } from "./catalogue";
import { DASHBOARD_CANVAS_MARGIN, DASHBOARD_CANVAS_ROW_HEIGHT, type DashboardLayout, sameLayout } from "./layout";
import "./board.css";

const GRID = {
  cols: DASHBOARD_CANVAS_COLS,
  rowHeight: DASHBOARD_CANVAS_ROW_HEIGHT,
  margin: [DASHBOARD_CANVAS_MARGIN, DASHBOARD_CANVAS_MARGIN],
  containerPadding: [0, 0],
} as const;

/**
 * Adds the size limits of each type, so that the grid stops a resize at the same bounds as
 * `clampLayoutItem`. An `upcoming` widget gets 9 to 24 columns and 5 to 10 rows.
 */
const toGridLayout = (items: DashboardLayout): Layout =>
  items.map(({ instanceId, type, x, y, w, h }) => {
    const { minW, minH, maxH } = layoutItemLimits(type);
    return { i: instanceId, x, y, w, h, minW, maxW: DASHBOARD_CANVAS_COLS, minH, maxH };
  });

const fromGridLayout = (grid: Layout, items: DashboardLayout): DashboardLayout =>
  grid.flatMap(({ i, x, y, w, h }) => {
    // The grid knows just ids and rectangles. Type and config are taken from the original item,
    // and an entry without one is dropped.
    const item = items.find(({ instanceId }) => instanceId === i);
    return item ? { ...item, x, y, w, h } : [];
  });

export const HomeWidgetBoard = memo(function HomeWidgetBoard(props: { items: DashboardLayout; editing: boolean }) {
  const { items, editing } = props;
  const [ref, width] = useContainerWidth();
  const layout = useMemo(() => toGridLayout(items), [items]);
  // Keeps the same elements while only the width or the edit mode changes, so React needn't render
  // the widgets again for each step of a window resize.
  const cells = useMemo(
    () =>
      items.map((item) => {
        const Widget = WIDGETS[item.type];
        return (
          <div key={item.instanceId}>
            <Widget item={item} />
          </div>
        );
      }),
    [items],
  );
  // Only called when the user has moved or resized a widget. The grid also reports layouts that it has compacted by
  // itself.
  const commit = (grid: Layout) => {
    const next = fromGridLayout(grid, items);
    // A widget that was picked up and put back in its place causes no change.
    if (!sameLayout(next, items)) {
      changeCanvasLayout(() => next);
    }
  };
  return (
    <div ref={ref} className={classNames("home-board", editing && "home-board--editing")}>
      {width > 0 && (
        <GridLayout
          width={width}
          layout={layout}
          gridConfig={GRID}
          dragConfig={{ enabled: editing, bounded: true, handle: ".home-widget__head", cancel: ".home-widget__menu" }}
          resizeConfig={{ enabled: editing, handles: ["se"] }}
          compactor={verticalCompactor}
          onDragStop={commit}
          onResizeStop={commit}
        >
          {cells}
        </GridLayout>
      )}
    </div>
  );
});

/** With the latest width, a board that is opened again is laid out only once. */
let latestWidth = 0;

/** Measured before the first paint, unlike with the grid's own hook. */
function useContainerWidth(): [RefCallback<HTMLElement>, number] {
  // Starts at 0 only until a board has been measured once; later mounts begin with the last width.
  const [width, setWidth] = useState(latestWidth);
  // The empty dependency list keeps this function the same. With a new one on each render, React
  // would detach and attach it again, creating another observer every time.
  const ref = useCallback((element: HTMLElement) => {
    const measure = () => {
      latestWidth = Math.floor(element.getBoundingClientRect().width);
      setWidth(latestWidth);
    };
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    // The observer reports only later, so the first measurement is made directly.
    measure();
    // React calls this when the element is removed, in place of calling the ref with null.
    return () => observer.disconnect();
  }, []);
  return [ref, width];
}
