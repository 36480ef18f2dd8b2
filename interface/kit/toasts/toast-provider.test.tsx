// @vitest-environment jsdom
import { act, cleanup, renderHook, screen, waitFor } from "@testing-library/react";
import { afterEach, expect, it } from "vitest";
import { clearClientDataCaches } from "../../data/client-caches";
import { notifySessionReauthenticated } from "../../data/session-buses";
import { ToastProvider, useToast } from "./toast-provider";

afterEach(cleanup);

it("leaves no toast of one account to the next, and shows what is said after the change", () => {
  const { toast } = renderHook(useToast, { wrapper: ToastProvider }).result.current;
  act(() => void toast.success('Task "Pay rent" archived'));
  act(() => {
    clearClientDataCaches();
    toast.info("Returned to your staff session.");
  });
  expect(screen.getAllByRole("status").map(({ textContent }) => textContent)).toEqual([
    "Returned to your staff session.",
  ]);
});

it("takes failures away once the user has signed in again, except one that offers something", async () => {
  const { toast } = renderHook(useToast, { wrapper: ToastProvider }).result.current;
  act(() => {
    toast.error("Please sign in to continue.");
    toast.error("Gone. ", { action: { label: "Copy", onClick() {} } });
    notifySessionReauthenticated();
  });
  await waitFor(() => expect(screen.getByRole("alert").textContent).toBe("Gone. Copy"));
});
