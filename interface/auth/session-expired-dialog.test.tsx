// @vitest-environment jsdom
import type { Bridge } from "@shared/ipc/bridge";
import { act, cleanup, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { ToastProvider } from "../kit/toasts/toast-provider";
import { AuthGuard } from "../start/guards";
import { installBridge, maja, sessionOf } from "../testing/bridge";
import { AuthProvider } from "./auth-provider";

beforeEach(() => localStorage.clear());
afterEach(cleanup);

/** Renders a page with unsaved input whose session has just expired. */
async function expire(auth: Partial<Bridge["auth"]> = {}) {
  const mainProcess = installBridge({ auth }, maja);
  render(
    <ToastProvider>
      <AuthProvider preloadPage={() => {}}>
        <MemoryRouter>
          <AuthGuard>
            <input aria-label="Draft" />
          </AuthGuard>
        </MemoryRouter>
      </AuthProvider>
    </ToastProvider>,
  );
  fireEvent.change(await screen.findByLabelText("Draft"), { target: { value: "half a thou" } });
  act(() => mainProcess.push({ ...sessionOf(null), reason: "expired" }));
  await screen.findByRole("dialog", { name: "Session expired" });
}

const password = () => screen.getByLabelText(/^Password/);
const signIn = () => fireEvent.click(screen.getByRole("button", { name: "Sign in" }));

it("keeps what was not saved until the same user is back", async () => {
  await expire();
  await waitFor(() => expect(document.activeElement).toBe(password()));
  fireEvent.keyDown(password(), { key: "Escape" });
  signIn();
  await screen.findByText("Enter your password.");
  fireEvent.change(password(), { target: { value: "harbour-12" } });
  expect(screen.queryByText("Enter your password.")).toBeNull();
  signIn();
  await waitFor(() => expect(screen.queryByRole("dialog")).toBeNull());
  expect(screen.getByLabelText("Draft")).toHaveProperty("value", "half a thou");
});

it("shows an error that belongs to a field, and lets the user try again", async () => {
  const login = vi.fn(() =>
    Promise.reject({ code: "VALIDATION_ERROR", message: "Invalid input", details: { password: ["Too long."] } }),
  );
  await expire({ login });
  fireEvent.change(password(), { target: { value: "harbour-12" } });
  signIn();
  await waitFor(() => expect(screen.getAllByRole("alert")).toHaveLength(1));
  expect(login).toHaveBeenCalledWith({ email: maja.email, password: "harbour-12" });
  await waitFor(() => expect(document.activeElement).toBe(password()));
});

it("lets another user in", async () => {
  await expire();
  fireEvent.click(screen.getByRole("button", { name: "Use a different account" }));
  await waitFor(() => expect(screen.queryByLabelText("Draft")).toBeNull());
});
