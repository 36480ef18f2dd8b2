import { app, dialog, protocol } from "electron";
import { expect, it, vi } from "vitest";

vi.mock("./window/create-window", () => ({ createWindow: vi.fn() }));
vi.mock("./services", () => ({
  startServices() {
    throw new Error("Cannot find module 'keyring'");
  },
}));
vi.stubEnv("TARNIVEX_API_BASE_URL", "http://localhost:9/api/v1");

it("shows an error and quits when the main process can't start its services", async () => {
  vi.spyOn(app, "requestSingleInstanceLock").mockReturnValue(true);
  // In a unit test, the app is ready long before the client's main script runs.
  vi.spyOn(protocol, "registerSchemesAsPrivileged").mockReturnValue();
  vi.spyOn(app, "setPath").mockReturnValue();
  const quit = vi.spyOn(app, "quit").mockReturnValue();
  const showErrorBox = vi.spyOn(dialog, "showErrorBox").mockReturnValue();
  await import("./start");
  await expect.poll(() => quit).toHaveBeenCalled();
  expect(showErrorBox).toHaveBeenCalledExactlyOnceWith(app.getName(), "Cannot find module 'keyring'");
});
