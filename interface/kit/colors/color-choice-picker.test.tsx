// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { useState } from "react";
import { afterEach, expect, it } from "vitest";
import { normalizeHexColor } from "./color";
import { ColorChoicePicker } from "./color-choice-picker";

afterEach(cleanup);

it.each([
  ["2563EB", "#2563eb"],
  [" #2563Eb ", "#2563eb"],
  ["#abc", null],
  ["#2563EBB", null],
  ["#GGGGGG", null],
])("reads %j as %s", (text, expected) => expect(normalizeHexColor(text)).toBe(expected));

function Label() {
  const [color, setColor] = useState("#2563EB");
  return <ColorChoicePicker value={color} onChange={setColor} />;
}

it("applies a typed colour as soon as it is one, and closes on Enter only then", () => {
  render(<Label />);
  const chip = screen.getByRole("button", { name: "Color: Blue" });
  fireEvent.click(chip);
  expect(screen.getByRole("option", { selected: true }).title).toBe("Blue");

  const field = screen.getByLabelText("Custom");
  fireEvent.change(field, { target: { value: "#2563E" } });
  fireEvent.keyDown(field, { key: "Enter" });
  expect(screen.getByRole("alert").textContent).toBe("Use a 6-digit hex like #2563EB.");
  fireEvent.change(field, { target: { value: "2563ec" } });
  expect(chip.textContent).toBe("#2563EC");
  fireEvent.keyDown(field, { key: "Enter" });
  expect(screen.queryByRole("dialog")).toBeNull();
  expect(document.activeElement).toBe(chip);
});
