// @vitest-environment jsdom
import { render, screen } from "@testing-library/react";
import { expect, it } from "vitest";
import { WhatsNewDialog } from "./dialog";

it("begins at its close button, and lets the keyboard reach the notes to scroll them", () => {
  const releases = [{ version: "1.0.0", date: "2026-12-26", items: [{ kind: "new", text: "All of it" }] }] as const;
  render(<WhatsNewDialog open releases={releases} onClose={() => {}} />);
  expect(document.activeElement).toBe(screen.getByRole("button", { name: "Close" }));
  expect(screen.getByText("All of it").closest('[tabindex="0"]')).not.toBeNull();
});
