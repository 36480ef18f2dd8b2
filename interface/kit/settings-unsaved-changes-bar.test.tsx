// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { SettingsUnsavedChangesBar } from "./settings-unsaved-changes-bar";

afterEach(cleanup);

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

it("gives the focus back to the field from which it was reached", () => {
  const page = (visible: boolean) => (
    <>
      <input />
      <SettingsUnsavedChangesBar visible={visible} saveLabel="Save" onDiscard={() => {}} />
    </>
  );
  const { rerender } = render(page(true));
  const field = screen.getByRole("textbox");
  for (const name of ["Discard", "Save"]) {
    field.focus();
    screen.getByRole("button", { name }).focus();
    rerender(page(false));
    expect(document.activeElement).toBe(field);
    rerender(page(true));
  }
  field.blur();
  rerender(page(false));
  expect(document.activeElement).toBe(document.body);
});
