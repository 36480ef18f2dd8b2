// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { JoinMeetingButton, JoinMeetingIconButton } from "./join-buttons";

afterEach(cleanup);

it("joins a meeting without opening the row behind the button, and isn't shown for an unsafe address", () => {
  const open = vi.spyOn(window, "open").mockReturnValue(null);
  const touch = vi.fn();
  render(
    <div role="menuitem" tabIndex={0} onClick={touch} onKeyDown={touch} onMouseDown={touch} onPointerDown={touch}>
      <JoinMeetingIconButton url="https://zoom.us/j/1" />
      <JoinMeetingButton url="https://maja@zoom.us/j/1" />
    </div>,
  );
  const button = screen.getByRole("button");
  expect(button.title).toBe("Join Zoom meeting");
  for (const event of ["pointerDown", "mouseDown", "keyDown", "click"] as const) {
    fireEvent[event](button);
  }
  expect(open.mock.calls).toEqual([["https://zoom.us/j/1", "_blank", "noopener,noreferrer"]]);
  expect(touch).not.toHaveBeenCalled();
});
