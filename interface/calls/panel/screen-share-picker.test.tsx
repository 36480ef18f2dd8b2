// @vitest-environment jsdom
import { cleanup, render, screen } from "@testing-library/react";
import { afterEach, expect, it } from "vitest";
import { ScreenSharePicker } from "./screen-share-picker";

afterEach(cleanup);

it("shows the only thing that the system offers, even if it counts as a window", () => {
  const source = {
    id: "a",
    name: "Chosen screen",
    type: "window" as const,
    thumbnailDataUrl: "data:,",
    appIconDataUrl: null,
  };
  const share = {
    pickerOpen: true,
    sources: [source],
    startingShare: false,
    closePicker: () => {},
    startShare: async () => {},
    handleShareToggle: () => undefined,
  };
  render(<ScreenSharePicker share={share} />);
  expect(screen.getByRole("button", { name: "Chosen screen" })).toBeDefined();
});
