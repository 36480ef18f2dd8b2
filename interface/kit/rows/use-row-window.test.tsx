// @vitest-environment jsdom
import { fireEvent, render, screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { WindowedList } from "./windowed-list";

it("draws the visible rows of a list beside the window as soon as it is scrolled into sight", () => {
  const place = { left: window.innerWidth + 10 };
  vi.spyOn(HTMLElement.prototype, "offsetHeight", "get").mockReturnValue(40);
  vi.spyOn(HTMLElement.prototype, "getBoundingClientRect").mockImplementation(
    () => new DOMRect(place.left, 0, 200, window.innerHeight),
  );
  const items = Array.from({ length: 100 }, (_, index) => `Card ${index + 1}`);
  render(<WindowedList items={items} getId={String} renderItem={String} />);
  const drawn = () => screen.getAllByRole("listitem").map((row) => row.textContent);
  expect(drawn()).toEqual(["Card 1", "Card 100"]);
  place.left = 0;
  fireEvent.scroll(window);
  expect(drawn()).toContain(`Card ${Math.floor(window.innerHeight / 40)}`);
});
