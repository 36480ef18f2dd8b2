// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import type { ReactNode } from "react";
import { afterEach, it } from "vitest";
import { ToastProvider } from "../../kit/toasts/toast-provider";
import { installBridge } from "../../testing/bridge";
import { aNote } from "../../testing/notes";
import { heldAnswer } from "../../testing/steps";
import { NoteAttachments } from "./attachments";

afterEach(cleanup);

it("tells a user who has left the note which file couldn't be stored", async () => {
  const answer = heldAnswer<never>();
  installBridge({ notes: { uploadAttachment: () => answer.promise, onTransferProgress: () => () => {} } });
  const draw = (panel: ReactNode) => <ToastProvider>{panel}</ToastProvider>;
  const { container, rerender } = render(draw(<NoteAttachments note={aNote()} ref={null} />));
  const files = [new File(["x"], "route.txt", { type: "text/plain" })];
  fireEvent.change(container.querySelector("input[type=file]") ?? container, { target: { files } });
  await screen.findByText("Uploading 1 of 1");
  rerender(draw(null));
  await act(async () => answer.reject({ code: "ATTACHMENT_TYPE_NOT_ALLOWED", message: "" }));
  await screen.findByText(/^route\.txt: /);
});
