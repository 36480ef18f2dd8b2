// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it } from "vitest";
import { useCallMiniRect } from "./rect";

const KEY = "tarnivex.call-mini-rect";

function Panel() {
  const { rect, startMove } = useCallMiniRect();
  return <output onPointerDown={startMove}>{[rect.x, rect.y, rect.w, rect.h].join(" ")}</output>;
}

const place = () => screen.getByRole("status").textContent;

beforeEach(() => void Object.assign(window, { innerWidth: 1000, innerHeight: 700 }));
afterEach(() => {
  cleanup();
  localStorage.clear();
});

it.each([
  ['{"x":-20,"y":-20,"w":100,"h":50}', "8 8 280 132"],
  ['{"x":0,"y":0,"w":5000,"h":5000}', "8 8 984 684"],
  ['{"x":null,"y":1,"w":300,"h":140}', "656 56 320 150"],
  ["{", "656 56 320 150"],
])("opens what is stored as %s at %s", (stored, expected) => {
  localStorage.setItem(KEY, stored);
  render(<Panel />);
  expect(place()).toBe(expected);
});

it("stops a drag at the edge and stores it, but not what a smaller window does", () => {
  render(<Panel />);
  fireEvent.pointerDown(screen.getByRole("status"), { button: 0, clientX: 700, clientY: 60 });
  fireEvent.pointerMove(window, { clientX: 2000, clientY: 104 });
  fireEvent.pointerUp(window);
  fireEvent.pointerMove(window, { clientX: 0, clientY: 0 });
  expect(place()).toBe("672 100 320 150");
  window.innerWidth = 200;
  fireEvent(window, new Event("resize"));
  expect([place(), localStorage.getItem(KEY)]).toEqual(["8 100 184 150", '{"x":672,"y":100,"w":320,"h":150}']);
});
