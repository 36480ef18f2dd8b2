// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { useState } from "react";
import { HashRouter } from "react-router";
import { afterEach, expect, it } from "vitest";
import { UnsavedChangesProvider, useRegisterUnsavedChanges } from "../../../kit/dialog/unsaved-changes";
import { ToastProvider } from "../../../kit/toasts/toast-provider";
import { installBridge } from "../../../testing/bridge";
import { ProjectCreateDialog } from "./create-dialog";

afterEach(cleanup);

function Page({ hasTaskForm }: { hasTaskForm: boolean }) {
  useRegisterUnsavedChanges(hasTaskForm);
  const [open, setOpen] = useState(true);
  return (
    <ProjectCreateDialog
      open={open}
      scope={{ lifeContext: "personal" }}
      onCreated={() => {}}
      onClose={() => setOpen(false)}
    />
  );
}

it.each([
  [false, "#/home/templates?kind=project"],
  [true, "#/form"],
])("goes to the templates without a question, unless a task form is open too: %s", (hasTaskForm, address) => {
  installBridge({});
  location.hash = "#/form";
  render(
    <HashRouter>
      <UnsavedChangesProvider>
        <ToastProvider>
          <Page hasTaskForm={hasTaskForm} />
        </ToastProvider>
      </UnsavedChangesProvider>
    </HashRouter>,
  );
  fireEvent.change(screen.getByPlaceholderText("Project name"), { target: { value: "Garden" } });
  fireEvent.click(screen.getByRole("button", { name: "From template" }));
  expect(location.hash).toBe(address);
  expect(screen.queryAllByText("Discard unsaved changes?")).toHaveLength(Number(hasTaskForm));
});
