// @vitest-environment jsdom
import { render } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { notifySessionRecovered } from "../../data/session-buses";
import { ToastProvider } from "../../kit/toasts/toast-provider";
import { installBridge } from "../../testing/bridge";
import { CallSessionProvider } from "./provider";

it("tells the updater again whether there is a call, after it could not be told", () => {
  const setCallActive = vi.fn(async () => Promise.reject({ code: "NETWORK_ERROR" }));
  installBridge({ updater: { setCallActive } });
  render(
    <ToastProvider>
      <CallSessionProvider>{null}</CallSessionProvider>
    </ToastProvider>,
  );
  setCallActive.mockClear();
  notifySessionRecovered();
  expect(setCallActive).toHaveBeenCalledExactlyOnceWith(false);
});
