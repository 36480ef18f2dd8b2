// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { press } from "../../testing/steps";
import { LibraryChipSelect } from "./chip-select";

afterEach(cleanup);

const OPTIONS = ["One", "Two", "Three"].map((label, value) => ({ value, label }));
const hit = (key: string) => fireEvent.keyDown(document.activeElement ?? document.body, { key });

it("opens on the chosen option, goes round by keys and gives the focus back", () => {
  const onChange = vi.fn();
  render(<LibraryChipSelect ariaLabel="Count" value={1} options={OPTIONS} onChange={onChange} />);

  press("Count: Two");
  expect(document.activeElement?.textContent).toBe("Two");
  hit("ArrowUp");
  hit("ArrowUp");
  expect(document.activeElement?.textContent).toBe("Three");
  hit("Tab");
  expect(screen.queryByRole("menu")).toBeNull();
  expect(document.activeElement).toBe(screen.getByRole("button"));
  expect(onChange).not.toHaveBeenCalled();

  press("Count: Two");
  press("Two", "menuitemradio");
  expect(onChange).toHaveBeenCalledExactlyOnceWith(1);
  expect(document.activeElement).toBe(screen.getByRole("button"));
});
