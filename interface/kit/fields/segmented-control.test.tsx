// @vitest-environment jsdom
import { render } from "@testing-library/react";
import { expect, it } from "vitest";
import { SegmentedControl } from "./segmented-control";

it("keeps a place for a count that is still loading, but shows no 0", () => {
  const options = [null, 0, undefined, 3].map((count) => ({ value: String(count), label: "Unread", count }));
  render(<SegmentedControl options={options} value={null} onChange={() => {}} ariaLabel="Show" />);
  const buttons = [...document.querySelectorAll("button")];
  expect(buttons.map((button) => button.querySelector(".ui-seg__count")?.textContent)).toEqual([
    "",
    undefined,
    undefined,
    "3",
  ]);
});
