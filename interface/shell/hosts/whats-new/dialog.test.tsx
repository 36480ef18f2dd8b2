// @vitest-environment jsdom
import { render, screen } from "@testing-library/react";
import { expect, it } from "vitest";
import { WhatsNewDialog } from "./dialog";

it("begins among the notes, where the keys scroll them", () => {
  const releases = [{ version: "1.0.0", date: "2026-12-26", items: [{ kind: "new", text: "All of it" }] }] as const;
  render(<WhatsNewDialog open releases={releases} onClose={() => {}} />);
  expect(document.activeElement?.contains(screen.getByText("All of it"))).toBe(true);
  expect(document.activeElement?.closest(".ui-dialog__body")).not.toBeNull();
});
