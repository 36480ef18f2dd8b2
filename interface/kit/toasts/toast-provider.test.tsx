// @vitest-environment jsdom
import { act, renderHook, screen } from "@testing-library/react";
import { expect, it } from "vitest";
import { clearClientDataCaches } from "../../data/client-caches";
import { ToastProvider, useToast } from "./toast-provider";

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
