import { useState } from "react";
import { LibraryGridRow, LibraryRowPrimaryCell } from "../../library/library-row";
import { LibrarySplitSkeleton } from "../../library/library-skeletons";
import { LibraryCollectionTable, LibraryTableSkeleton } from "../../library/library-table";
import type { ContextMenuItem } from "../../menus/context-menu-items";
import { RowMenu } from "../../menus/row-menu";
import { RdIcon } from "../../rd-icon";
import { reorderOrderedIds } from "../../reorder/order";
import { SortableGripList } from "../../reorder/sortable-grip-list";
import { ListSelectionCheckbox } from "../../rows/list-selection-checkbox";
import { RdPropSelect } from "../../rows/rd-prop-select";
import { RdGroupHeader, RdRow } from "../../rows/rd-row";
import { RdGroupSkeleton } from "../../rows/row-skeletons";
import { WindowedList } from "../../rows/windowed-list";
import { Sample } from "../sample";

const COLUMNS = "minmax(0, 1fr) 90px 28px";
const HEADERS = ["Habit", "Streak", ""];
const ACTIONS: readonly ContextMenuItem[] = [
  { id: "edit", label: "Edit", onSelect() {} },
  { id: "delete", label: "Delete", destructive: true, onSelect() {} },
];
const HABITS = [
  { name: "Read 20 pages", color: "#0d9488", days: 6 },
  { name: "Stretch before bed", color: "#2563eb", days: 2 },
];
const STATUSES = [
  { value: "todo", label: "To do", leading: <i className="ui-dot" /> },
  { value: "doing", label: "In progress", leading: <i className="ui-dot" style={{ "--dot": "#0d9488" }} /> },
];
const DOCKS = Array.from({ length: 1000 }, (_, index) => `Dock ${index + 1}`);
const idOfDock = (name: string) => name;

export default function Lists() {
  const [opened, setOpened] = useState("Compare helmet quotes");
  const [steps, setSteps] = useState<readonly string[]>(["Open the blinds", "Drink water", "Plan the day", "Stretch"]);
  const [status, setStatus] = useState<string | null>("doing");
  return (
    <>
      <Sample name="Rows" wide>
        <div className="gallery__list">
          <RdGroupHeader label="Today" count={2} icon="down" actions={<RowMenu items={ACTIONS} />} />
          {["Compare helmet quotes", "Draft the pricing email"].map((title) => (
            <RdRow
              key={title}
              title={title}
              meta="Workshop"
              selected={opened === title}
              onOpen={() => setOpened(title)}
              leading={<ListSelectionCheckbox checked={false} ariaLabel={title} onToggle={() => {}} />}
              trailing={<RowMenu items={ACTIONS} />}
            />
          ))}
          <RdRow
            title="Water the seedlings"
            sub="Every second day"
            tall
            done
            leading={<RdIcon name="check" size="sm" />}
          />
        </div>
      </Sample>
      <Sample name="Table" wide>
        <div className="gallery__list">
          <LibraryCollectionTable columns={COLUMNS} headers={HEADERS}>
            {HABITS.map(({ name, color, days }) => (
              <LibraryGridRow key={name} columns={COLUMNS} menuItems={ACTIONS} onOpen={() => setOpened(name)}>
                <LibraryRowPrimaryCell title={name} sub="Weekdays" color={color} />
                <span>{days} days</span>
                <RowMenu items={ACTIONS} />
              </LibraryGridRow>
            ))}
          </LibraryCollectionTable>
        </div>
      </Sample>
      <Sample name="In an order of one's own">
        <SortableGripList
          className="gallery__list"
          items={steps}
          getId={(step) => step}
          getTitle={(step) => step}
          onReorder={(from, to) => setSteps((before) => reorderOrderedIds(before, from, to))}
          renderItem={(step, _, handle) => <RdRow title={step} leading={handle} />}
        />
      </Sample>
      <Sample name="A thousand rows">
        <div className="gallery__list gallery__list--scrolling">
          <WindowedList
            label="Docks"
            items={DOCKS}
            getId={idOfDock}
            renderItem={(name) => <RdRow title={name} selected={opened === name} onOpen={() => setOpened(name)} />}
          />
        </div>
      </Sample>
      <Sample name="Property" opens="click" room={120}>
        <RdPropSelect
          label="Status"
          value={status}
          options={STATUSES}
          onChange={setStatus}
          actions={[{ id: "clear", label: "Clear status", onSelect: () => setStatus(null) }]}
        />
        <RdPropSelect label="Category" value={null} options={STATUSES} onChange={() => {}} />
      </Sample>
      <Sample name="Loading" wide>
        <div className="gallery__list">
          <RdGroupSkeleton rows={3} lead="check" meta />
          <LibraryTableSkeleton
            columns={COLUMNS}
            headers={HEADERS}
            cells={["primary-icon-sub", "text", "select"]}
            rows={2}
          />
          <LibrarySplitSkeleton />
        </div>
      </Sample>
    </>
  );
}
