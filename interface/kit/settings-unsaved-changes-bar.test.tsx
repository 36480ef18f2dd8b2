// @vitest-environment jsdom
import { fireEvent, render, screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { SettingsUnsavedChangesBar } from "./settings-unsaved-changes-bar";

it("submits the form that it names from outside of it, and takes no press while that is saved", () => {
  const [onSubmit, onSave] = [vi.fn((event) => event.preventDefault()), vi.fn()];
  const page = (state: { visible: boolean; isSaving?: boolean }) => (
    <>
      <form id="profile" onSubmit={onSubmit} />
      <SettingsUnsavedChangesBar {...state} formId="profile" saveLabel="Save" onSave={onSave} onDiscard={() => {}} />
    </>
  );
  const { rerender } = render(page({ visible: true }));
  fireEvent.click(screen.getByRole("button", { name: "Save" }));
  expect([onSubmit.mock.calls.length, onSave.mock.calls.length]).toEqual([1, 0]);

  rerender(page({ visible: true, isSaving: true }));
  expect(screen.getAllByRole<HTMLButtonElement>("button").map(({ disabled }) => disabled)).toEqual([true, true]);

  rerender(page({ visible: false }));
  expect(screen.queryByRole("region", { name: "Unsaved changes" })).toBeNull();
});
