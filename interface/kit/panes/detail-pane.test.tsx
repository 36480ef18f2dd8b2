// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { isRightEdgeClaimed } from "../floating/right-edge";
import { DetailPane } from "./detail-pane";

afterEach(cleanup);

it("closes on an unused Escape from inside only, and gives the focus and the edge back", () => {
  const onClose = vi.fn();
  const page = (open: boolean) => (
    <>
      <button type="button">Opener</button>
      <DetailPane open={open} title="Task" onClose={onClose}>
        <input aria-label="Uses keys" onKeyDown={(event) => event.preventDefault()} />
      </DetailPane>
    </>
  );
  const { rerender } = render(page(false));
  const opener = screen.getByText("Opener");
  opener.focus();
  rerender(page(true));
  expect(isRightEdgeClaimed()).toBe(true);

  fireEvent.keyDown(opener, { key: "Escape" });
  fireEvent.keyDown(screen.getByLabelText("Uses keys"), { key: "Escape" });
  expect(onClose).not.toHaveBeenCalled();
  const close = screen.getByLabelText("Close details");
  close.focus();
  fireEvent.keyDown(close, { key: "Escape" });
  expect(onClose).toHaveBeenCalledOnce();

  rerender(page(false));
  expect(document.activeElement).toBe(opener);
  expect(isRightEdgeClaimed()).toBe(false);
});

it("gives the focus back when it is removed while it is open", async () => {
  const page = (hasPane: boolean) => (
    <>
      <button type="button">Opener</button>
      {hasPane && <DetailPane open title="Search" onClose={vi.fn()} />}
    </>
  );
  const { rerender } = render(page(false));
  const opener = screen.getByText("Opener");
  opener.focus();
  rerender(page(true));
  screen.getByLabelText("Close details").focus();
  rerender(page(false));
  await waitFor(() => expect(document.activeElement).toBe(opener));
});

it("gives the focus to the row that it shows last, even if the keys have gone on from inside", () => {
  const page = (shown: string | null) => (
    <>
      {["One", "Two"].map((row) => (
        <button key={row} type="button" data-opens aria-expanded={row === shown}>
          {row}
        </button>
      ))}
      <DetailPane open={shown !== null} subjectKey={shown ?? "Two"} title="Task" onClose={vi.fn()} />
    </>
  );
  const { rerender } = render(page(null));
  screen.getByText("One").focus();
  rerender(page("One"));
  screen.getByLabelText("Close details").focus();
  rerender(page("Two"));
  rerender(page(null));
  expect(document.activeElement).toBe(screen.getByText("Two"));
});
