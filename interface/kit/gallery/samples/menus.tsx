import { useState } from "react";
import { Button } from "../../button";
import { AnchoredDialogPopover } from "../../floating/anchored-dialog-popover";
import { PersonalComposeChipRow } from "../../form-dialog/chip-row";
import { AppSelect } from "../../menus/app-select";
import type { ContextMenuItem } from "../../menus/context-menu-items";
import { MenuItem, MenuSeparator } from "../../menus/menu-item";
import { MenuRowAction, MenuRowWithAction } from "../../menus/menu-row-with-action";
import { PickMenu } from "../../menus/pick-menu";
import { RdMenuPanel } from "../../menus/rd-menu-panel";
import { RowMenu } from "../../menus/row-menu";
import { useRowContextMenu } from "../../menus/use-context-menu";
import { useRdMenu } from "../../menus/use-rd-menu";
import { RdIcon } from "../../rd-icon";
import { Sample } from "../sample";

const ACTIONS: readonly ContextMenuItem[] = [
  { id: "open", label: "Open task", icon: <RdIcon name="arrowright" size="sm" />, onSelect() {} },
  { id: "copy", label: "Duplicate", icon: <RdIcon name="copy" size="sm" />, shortcut: ["shift", "d"], onSelect() {} },
  { id: "move", label: "Move", disabled: true, onSelect() {} },
  { id: "delete", label: "Delete task", icon: <RdIcon name="trash" size="sm" />, destructive: true, onSelect() {} },
  { id: "archive", label: "Archive task", icon: <RdIcon name="archive" size="sm" />, caution: true, onSelect() {} },
];

const CATEGORIES = [
  { value: "finance", label: "Finance", color: "#16a34a" },
  { value: "launch", label: "Spring launch", color: "#2563eb" },
  { value: "workshop", label: "Workshop", color: "#ea580c", badge: "Team" },
  { value: "people", label: "People", color: "#7c3aed", disabled: true },
];
const TICKETS = ["2025", "2026"].map((year) => ({
  label: year,
  options: Array.from({ length: 1500 }, (_, index) => ({
    value: `${year}-${index}`,
    label: `Ticket ${year}-${index}`,
  })),
}));
const CITIES = ["Aarhus", "Bergen", "Delft", "Ghent", "Lund", "Malmö", "Porto", "Turku", "Utrecht"];

export default function Menus() {
  const [category, setCategory] = useState("launch");
  const [ticket, setTicket] = useState("2026-700");
  const [city, setCity] = useState("");
  const { onContextMenu, menu } = useRowContextMenu(ACTIONS);
  return (
    <>
      <Sample name="Context menu" opens="contextmenu" room={200}>
        <Button onContextMenu={onContextMenu}>Right click</Button>
        {menu}
      </Sample>
      <Sample name="Row menu" opens="click" room={200}>
        <RowMenu items={ACTIONS} />
      </Sample>
      <Sample name="Menu" opens="click" room={200}>
        <ThemeMenu />
      </Sample>
      <Sample name="Pick menu" opens="click" room={240}>
        <PickMenu
          label="Destination"
          buttonLabel={`Destination: ${city || "None"}`}
          className="ui-chip ui-chip--filter"
          groups={() => [
            { id: "cities", label: "Cities", options: CITIES.map((name) => ({ value: name, label: name })) },
          ]}
          isChosen={(name) => name === city}
          onPick={setCity}
        >
          {city || "None"}
        </PickMenu>
      </Sample>
      <Sample name="Select" opens="click" room={140}>
        <AppSelect aria-label="Category" value={category} onChange={setCategory} options={CATEGORIES} />
      </Sample>
      <Sample name="Select, long and grouped" opens="click" room={240}>
        <AppSelect
          aria-label="City"
          value={city}
          onChange={setCity}
          size="sm"
          placeholder="Choose a city"
          leading={<RdIcon name="building" size="sm" />}
          groups={[
            { label: "North", options: CITIES.slice(0, 5).map((name) => ({ value: name, label: name })) },
            { label: "Elsewhere", options: CITIES.slice(5).map((name) => ({ value: name, label: name })) },
          ]}
        />
      </Sample>
      <Sample name="Select of thousands" opens="click" room={240}>
        <AppSelect aria-label="Ticket" value={ticket} onChange={setTicket} groups={TICKETS} />
      </Sample>
      <Sample name="Select, closed">
        <AppSelect
          aria-label="Described"
          value="launch"
          onChange={() => {}}
          options={CATEGORIES}
          description="Until 12 April"
        />
        <AppSelect aria-label="Disabled" value="finance" onChange={() => {}} options={CATEGORIES} disabled />
      </Sample>
      <Sample name="Selects as a form's chips">
        <PersonalComposeChipRow>
          <AppSelect aria-label="Category chip" value={category} onChange={setCategory} options={CATEGORIES} />
          <AppSelect
            aria-label="City chip"
            placeholder="City"
            leading={<RdIcon name="building" size="sm" />}
            value={city}
            onChange={setCity}
            options={CITIES.map((name) => ({ value: name, label: name }))}
          />
        </PersonalComposeChipRow>
      </Sample>
      <Sample name="Popover" opens="click" room={160}>
        <AnchoredDialogPopover
          heading="Who can see this note"
          renderTrigger={({ ref, toggle, triggerProps }) => (
            <Button ref={ref} {...triggerProps} onClick={toggle}>
              Share
            </Button>
          )}
        >
          <AppSelect aria-label="Access" value={category} onChange={setCategory} options={CATEGORIES} />
        </AnchoredDialogPopover>
      </Sample>
    </>
  );
}

function ThemeMenu() {
  const [theme, setTheme] = useState("Light");
  const menu = useRdMenu();
  return (
    <div ref={menu.rootRef}>
      <Button {...menu.triggerProps}>Theme</Button>
      <RdMenuPanel menu={menu} label="Theme">
        {["System", "Light", "Dark"].map((name) => (
          <MenuItem
            key={name}
            role="menuitemradio"
            checked={name === theme}
            onClick={menu.closeAnd(() => setTheme(name))}
          >
            {name}
          </MenuItem>
        ))}
        <MenuSeparator />
        <MenuItem disabled>Schedule</MenuItem>
        <MenuRowWithAction onSelect={() => menu.close()}>
          Spring launch
          <MenuRowAction icon="pin" label="Unpin Spring launch" isOn onSelect={() => menu.close()} />
        </MenuRowWithAction>
      </RdMenuPanel>
    </div>
  );
}
