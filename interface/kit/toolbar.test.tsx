// @vitest-environment jsdom
import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, it } from "vitest";
import { focusableElements } from "./dialog/focus";
import { Toolbar } from "./toolbar";

it("takes one stop of the Tab key, also when buttons are added or disabled", () => {
  const draw = (names: string[], disabled?: string) => (
    <Toolbar label="Actions">
      {names.map((name) => (
        <button key={name} type="button" disabled={name === disabled}>
          {name}
        </button>
      ))}
    </Toolbar>
  );
  const { rerender } = render(draw(["More"]));
  const stops = () => focusableElements(screen.getByRole("toolbar")).map(({ textContent }) => textContent);
  rerender(draw(["React", "Edit", "More"]));
  expect(stops()).toEqual(["More"]);
  act(() => screen.getByText("More").focus());
  fireEvent.keyDown(screen.getByText("More"), { key: "ArrowLeft" });
  expect([document.activeElement?.textContent, stops()]).toEqual(["Edit", ["Edit"]]);
  fireEvent.keyDown(screen.getByText("Edit"), { key: "ArrowLeft", altKey: true });
  expect(stops()).toEqual(["Edit"]);
  rerender(draw(["React", "Edit", "More"], "Edit"));
  expect(stops()).toEqual(["React"]);
});
