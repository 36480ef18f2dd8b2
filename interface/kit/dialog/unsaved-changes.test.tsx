// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { Button, UnsavedChangesProvider, useRegisterUnsavedChanges, useUnsavedChangesGuard } from "..";

beforeEach(() => {
  document.documentElement.dataset.animationsEnabled = "false";
});
afterEach(cleanup);

function Form({ dirty }: { dirty: boolean }) {
  useRegisterUnsavedChanges(dirty);
  return null;
}

function Leave({ onLeave }: { onLeave: () => void }) {
  const guard = useUnsavedChangesGuard();
  return <Button onClick={() => guard(onLeave)}>Leave</Button>;
}

it("asks before unsaved changes are lost, as long as a form holds some", () => {
  const onLeave = vi.fn();
  const page = (...forms: boolean[]) => (
    <UnsavedChangesProvider>
      <Leave onLeave={onLeave} />
      {forms.map((dirty, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the forms keep their places
        <Form key={index} dirty={dirty} />
      ))}
    </UnsavedChangesProvider>
  );
  const press = (name: string) => fireEvent.click(screen.getByRole("button", { name }));
  const { rerender } = render(page(false, true));
  press("Leave");
  press("Keep editing");
  expect(onLeave).toHaveBeenCalledTimes(0);
  press("Leave");
  press("Discard");
  expect(onLeave).toHaveBeenCalledTimes(1);

  rerender(page(false));
  press("Leave");
  expect(onLeave).toHaveBeenCalledTimes(2);
  expect(screen.queryByRole("alertdialog")).toBeNull();
});
