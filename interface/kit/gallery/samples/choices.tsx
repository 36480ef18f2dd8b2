import { useState } from "react";
import { Avatar, SquareAvatar, TeamAvatar } from "../../avatar";
import { Chip } from "../../chip";
import { ColorChoicePicker } from "../../colors/color-choice-picker";
import { EmojiPickerBody } from "../../emoji/emoji-picker-body";
import { ComposeWeekdayRow } from "../../fields/compose-weekday-row";
import { RadioCards } from "../../fields/radio-cards";
import { RadioGroup } from "../../fields/radio-group";
import { SegmentedControl } from "../../fields/segmented-control";
import { SettingsSwitch } from "../../fields/switch";
import { LibraryChipSelect } from "../../library/chip-select";
import { RdIcon } from "../../rd-icon";
import { BulkActionBar } from "../../rows/bulk-action-bar";
import { ListSelectionCheckbox } from "../../rows/list-selection-checkbox";
import { Sample, States } from "../sample";

const TIMES = [
  { value: 1, label: "Once a day" },
  { value: 2, label: "2 times a day" },
];

export default function Choices() {
  const [view, setView] = useState("list");
  const [color, setColor] = useState("#2563eb");
  const [times, setTimes] = useState(1);
  const [days, setDays] = useState([1, 2, 3, 4, 5]);
  const [checked, setChecked] = useState(true);
  return (
    <>
      <Sample name="Segments">
        <SegmentedControl
          ariaLabel="View"
          value={view}
          onChange={setView}
          options={[
            { value: "list", label: "List", icon: "list", count: 23 },
            { value: "board", label: "Board", icon: "board" },
            { value: "timeline", label: "Timeline", icon: "timeline" },
          ]}
        />
        <SegmentedControl
          ariaLabel="Text size"
          value="default"
          onChange={() => {}}
          options={["small", "default", "large"].map((value) => ({ value, label: value }))}
        />
      </Sample>
      <Sample name="Radio group">
        <RadioCards
          label="Show as"
          value={view}
          onChange={setView}
          options={[
            { value: "list", icon: "list", title: "As a list", description: "One line for each task." },
            { value: "board", icon: "board", title: "As a board", description: "A column for each status." },
          ]}
        />
        <RadioGroup
          label="Open as"
          value={view}
          onChange={setView}
          options={[
            { value: "list", label: "List" },
            { value: "board", label: "Board" },
          ]}
        />
      </Sample>
      <Sample name="Switch">
        <SettingsSwitch checked={checked} onToggle={() => setChecked(!checked)} ariaLabel="Increase contrast" />
        <SettingsSwitch checked={false} onToggle={() => {}} ariaLabel="Off" />
        <SettingsSwitch checked disabled onToggle={() => {}} ariaLabel="Fixed" />
      </Sample>
      <Sample name="Avatars">
        <Avatar id="a" name="Mara Lind" size="xs" />
        <Avatar id="b" name="Jon Okafor" />
        <Avatar id="c" name="Ines Duarte" size="md" presenceStatus="online" />
        <Avatar id="d" username="theo" size="lg" presenceStatus="away" />
        <TeamAvatar id="e" name="Harbour Bikes" size="xs" />
        <SquareAvatar tone="business" text="B" />
        <TeamAvatar id="f" name="Design" size="md" />
      </Sample>
      <Sample name="Chips">
        <Chip>permits</Chip>
        <Chip tone="success">Done</Chip>
        <Chip tone="warning">At risk</Chip>
        <Chip tone="danger">Blocked</Chip>
        <Chip tone="info">In review</Chip>
        <Chip color="#ca8a04">Gold</Chip>
        <Chip color="#db2777">Pink</Chip>
        <Chip variant="badge">Guest</Chip>
        <Chip variant="badge" tone="success">
          New
        </Chip>
      </Sample>
      <Sample name="Filter chips" wide>
        <States
          others={["Selected", "Unset"]}
          rows={[
            {
              name: "filter",
              control: (
                <Chip as="button" variant="filter" icon={<RdIcon name="calendar" size="sm" />}>
                  Today
                </Chip>
              ),
              others: [
                <Chip key="selected" as="button" variant="filter" selected>
                  Today
                </Chip>,
                <Chip key="unset" as="button" variant="filter" className="is-unset">
                  Tags
                </Chip>,
              ],
            },
          ]}
        />
      </Sample>
      <Sample name="Colour" opens="click" room={220}>
        <ColorChoicePicker value={color} onChange={setColor} />
      </Sample>
      <Sample name="Emoji picker">
        <EmojiPickerBody onSelect={() => {}} onClose={() => {}} />
      </Sample>
      <Sample name="Chip with a menu" opens="click" room={120}>
        <LibraryChipSelect icon="target" ariaLabel="Daily target" options={TIMES} value={times} onChange={setTimes} />
      </Sample>
      <Sample name="Weekdays">
        <ComposeWeekdayRow value={days} onChange={setDays} />
      </Sample>
      <Sample name="Selection">
        <ListSelectionCheckbox checked={checked} label="Compare quotes" onToggle={() => setChecked(!checked)} />
        <BulkActionBar
          count={3}
          ariaLabel="Selected tasks"
          onClear={() => {}}
          actions={[
            { id: "done", label: "Mark done", onClick() {} },
            { id: "archive", label: "Archive", tone: "caution", onClick() {} },
            { id: "delete", label: "Delete", tone: "destructive", onClick() {} },
          ]}
        />
      </Sample>
    </>
  );
}
