// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it } from "vitest";
import { FormField } from "./form-field";
import { PasswordField } from "./password-field";

afterEach(cleanup);

it("describes its control by the error in place of the hint, after the control's own description", () => {
  const field = (error?: string) => (
    <FormField label="Name" htmlFor="name" hint="As on your badge" error={error}>
      <input aria-describedby="own" />
    </FormField>
  );
  const { rerender } = render(field());
  const control = screen.getByLabelText("Name");
  expect(control.getAttribute("aria-describedby")).toBe("own name-hint");
  expect(control.getAttribute("aria-invalid")).toBeNull();

  rerender(field("Enter a name."));
  expect(control.getAttribute("aria-describedby")).toBe("own name-error");
  expect(control.getAttribute("aria-invalid")).toBe("true");
  expect(screen.getByRole("alert").textContent).toBe("Enter a name.");
  expect(screen.queryByText("As on your badge")).toBeNull();
});

it("shows a password on request", () => {
  render(
    <FormField label="Password">
      <PasswordField />
    </FormField>,
  );
  const control = screen.getByLabelText("Password");
  fireEvent.click(screen.getByRole("button", { name: "Show password" }));
  expect(control.getAttribute("type")).toBe("text");
  fireEvent.click(screen.getByRole("button", { name: "Hide password" }));
  expect(control.getAttribute("type")).toBe("password");
});
