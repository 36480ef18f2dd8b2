// @vitest-environment jsdom
import { fireEvent, screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { figmaStatus } from "../../../integrations/figma/status";
import type { LinkAddResult } from "../../../kit/link-field/use-link-field";
import { renderOverTasks } from "../../../testing/tasks-page";
import { FigmaLinkModal } from "./link-modal";

it("sends a pasted link in its canonical form, and leads to the settings when the account has run out", async () => {
  // The refusal carries a code that the modal treats as a connection error, so this one answer
  // leads to both the reconnect button and the reload of the account.
  const onAdd = vi.fn(
    async (): Promise<LinkAddResult> => ({ ok: false, code: "FIGMA_REAUTH_REQUIRED", message: "Run out", details: {} }),
  );
  const onClose = vi.fn();
  const getStatus = vi.fn(async () => ({ connection: null }));
  const { address } = await renderOverTasks(
    <FigmaLinkModal open links={[]} teamId={null} onAdd={onAdd} onClose={onClose} />,
    { at: "/home/tasks", bridge: { figma: { getStatus } } },
  );
  await screen.findByText("Figma is not connected");
  fireEvent.click(screen.getByText("Paste a link instead"));
  const value = "figma.com/design/abcde12345/Name?node-id=12%3A34&t=x";
  fireEvent.change(screen.getByLabelText("Figma link"), { target: { value } });
  fireEvent.click(screen.getByText("Add link"));
  expect(onAdd.mock.calls).toEqual([[{ url: "https://www.figma.com/design/abcde12345?node-id=12-34" }]]);

  // The button is there only after the promise from onAdd has settled, so it has to be awaited.
  fireEvent.click(await screen.findByText("Reconnect Figma"));
  expect(onClose).toHaveBeenCalledOnce();
  expect(address()).toBe("/home/settings?panel=integrations&integration=figma");

  // The settings ask for the account again. Otherwise they would show it as before, without a way to reconnect it.
  expect(getStatus).toHaveBeenCalledOnce();
  // If the first answer were still in use, this load would return it and the count would stay at
  // one.
  await figmaStatus.load("me");
  expect(getStatus).toHaveBeenCalledTimes(2);
});
