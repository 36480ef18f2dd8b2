// @vitest-environment jsdom
import { cleanup, render, screen } from "@testing-library/react";
import { afterEach, expect, it } from "vitest";
import { Columns, RankedBars } from "./bars";

afterEach(cleanup);

const barsOf = (...values: number[]) => values.map((value, index) => ({ label: `d${index}`, value }));
const sizes = (side: "height" | "width") => [...document.querySelectorAll("i")].map(({ style }) => style[side]);

it("draws columns in proportion to the largest, keeps small ones visible and leaves out labels", () => {
  render(<Columns name="Per day" bars={barsOf(0, 1, 100, 200)} labelEvery={2} />);
  expect(sizes("height")).toEqual(["0%", "6%", "50%", "100%"]);
  expect(screen.getByRole("img", { name: "Per day" }).textContent).toBe("d0d2");
  expect(screen.getByTitle("d1: 1")).toBeTruthy();
});

it("draws empty bars when every value is 0", () => {
  render(<RankedBars bars={barsOf(0, 0)} />);
  expect(sizes("width")).toEqual(["0%", "0%"]);
  expect(screen.queryByRole("progressbar")).toBeNull();
});
