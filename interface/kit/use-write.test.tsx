// @vitest-environment jsdom
import { act, cleanup, render, screen } from "@testing-library/react";
import { StrictMode } from "react";
import { afterEach, expect, it } from "vitest";
import { heldAnswer, press } from "../testing/steps";
import { FormAlert } from "./fields/form-alert";
import { Kept } from "./page/kept";
import { ToastProvider } from "./toasts/toast-provider";
import { useWrite } from "./use-write";

afterEach(cleanup);

const REFUSED = { code: "INTERNAL_ERROR", message: "" };

interface Scene {
  place?: string | boolean;
  hidden?: boolean;
  left?: boolean;
}

function openScreen(Screen: (props: { place: Scene["place"]; send: () => Promise<string> }) => React.ReactNode) {
  const answer = heldAnswer<string>();
  const draw = ({ place, hidden = false, left = false }: Scene) => (
    <StrictMode>
      <ToastProvider>
        <Kept shown={!hidden}>{!left && <Screen place={place} send={() => answer.promise} />}</Kept>
      </ToastProvider>
    </StrictMode>
  );
  const { container, rerender } = render(draw({}));
  return {
    page: container,
    show: (scene: Scene) => rerender(draw(scene)),
    refuse: () => act(async () => answer.reject(REFUSED)),
  };
}

function WithAlert({ place, send }: { place: Scene["place"]; send: () => Promise<string> }) {
  const { run, error } = useWrite(place);
  return (
    <>
      <FormAlert variant="error" message={error} />
      <button type="button" onClick={() => void run(send, { failed: "Could not save", typed: "Dear team" })}>
        Save
      </button>
    </>
  );
}

function WithoutAlert({ send }: { send: () => Promise<string> }) {
  const { run } = useWrite();
  return (
    <button type="button" onClick={() => void run(send, { failed: "Could not save" })}>
      Save
    </button>
  );
}

const toastText = () => screen.getByRole("region", { name: "Notifications" }).textContent;

it("shows a refused write in the alert of its screen", async () => {
  const { page, refuse } = openScreen(WithAlert);
  press("Save");
  await refuse();
  expect(page.textContent).toContain("Could not save");
  expect(toastText()).toBe("");
});

it.each<[string, Scene[]]>([
  ["the screen was left", [{ left: true }]],
  ["another page is shown", [{ hidden: true }]],
  ["the dialog was closed", [{ place: false }]],
  ["the dialog was opened again for something else", [{ place: false }, { place: true }]],
  ["another record was chosen", [{ place: "second" }]],
])("shows a refused write in a toast and gives back what was typed when %s", async (_, scenes) => {
  const { page, show, refuse } = openScreen(WithAlert);
  press("Save");
  for (const scene of scenes) {
    show(scene);
  }
  await refuse();
  expect(toastText()).toContain("Could not save");
  expect(toastText()).toContain("Copy unsent text");
  expect(page.textContent).not.toContain("Could not save");
});

it("shows a refused write in a toast if the screen has no alert", async () => {
  const { refuse } = openScreen(WithoutAlert);
  press("Save");
  await refuse();
  expect(toastText()).toContain("Could not save");
});
