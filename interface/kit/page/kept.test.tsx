// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { useEffect, useState } from "react";
import { afterEach, expect, it, vi } from "vitest";
import { Modal } from "../dialog/modal";
import { Kept, useIsShown } from "./kept";
import { PageHeader } from "./page-header";
import { WindowBarSlotContext } from "./window-bar-slot";

afterEach(cleanup);

function Tab({ onKey }: { onKey: () => void }) {
  const [isOpen, setOpen] = useState(false);
  useEffect(() => {
    window.addEventListener("keydown", onKey);
    return () => window.removeEventListener("keydown", onKey);
  }, [onKey]);
  return (
    <>
      <PageHeader title="Files" />
      {useIsShown() && <p>Rows</p>}
      <button type="button" onClick={() => setOpen(true)}>
        Open
      </button>
      <Modal open={isOpen} onClose={() => setOpen(false)}>
        <input />
      </Modal>
    </>
  );
}

it.each(["page", "tab"])("keeps state but no listener, dialog or place in the bar while the %s is hidden", (hidden) => {
  const [bar, onKey] = [document.createElement("div"), vi.fn()];
  const draw = (shown: boolean) => (
    <WindowBarSlotContext value={bar}>
      <Kept shown={shown || hidden !== "page"}>
        <Kept shown={shown || hidden !== "tab"}>
          <Tab onKey={onKey} />
        </Kept>
      </Kept>
    </WindowBarSlotContext>
  );
  const { container, rerender } = render(draw(false));
  expect(container.innerHTML).toBe("");

  rerender(draw(true));
  fireEvent.click(screen.getByText("Open"));
  screen.getByRole<HTMLInputElement>("textbox").value = "Typed";

  rerender(draw(false));
  fireEvent.keyDown(window);
  expect(onKey).not.toHaveBeenCalled();
  expect([bar.textContent, screen.queryByRole("dialog"), screen.queryByText("Rows")]).toEqual(["", null, null]);
  expect(document.querySelector("[inert]")).toBeNull();

  rerender(draw(true));
  fireEvent.keyDown(window);
  expect(onKey).toHaveBeenCalledOnce();
  expect([bar.textContent, screen.getByRole<HTMLInputElement>("textbox").value]).toEqual(["Files", "Typed"]);
});
