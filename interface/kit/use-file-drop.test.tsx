// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import type { ReactNode } from "react";
import { afterEach, expect, it, vi } from "vitest";
import { useFileDrop } from "./use-file-drop";

afterEach(cleanup);

function Area({
  name,
  children,
  ...options
}: Parameters<typeof useFileDrop>[0] & { name: string; children?: ReactNode }) {
  const { isOver, dropProps } = useFileDrop(options);
  return (
    <section {...dropProps} aria-label={name} data-over={isOver}>
      {children}
    </section>
  );
}

const files = [new File(["x"], "notes.txt")];
const drag = { dataTransfer: { types: ["Files"], files } };
const area = (name: string) => screen.getByRole("region", { name });

it("stays highlighted over its children, and lets the innermost area take the files", () => {
  const [onPage, onZone] = [vi.fn(), vi.fn()];
  render(
    <Area name="Page" onFiles={onPage}>
      <Area name="Zone" onFiles={onZone} />
    </Area>,
  );
  fireEvent.dragEnter(area("Page"), drag);
  fireEvent.dragEnter(area("Zone"), drag);
  fireEvent.dragLeave(area("Page"), drag);
  expect(area("Page").dataset.over).toBe("true");
  fireEvent.drop(area("Zone"), drag);
  expect([onZone.mock.calls, onPage.mock.calls, area("Page").dataset.over]).toEqual([[[files]], [], "false"]);
});

it.each([
  ["text", { dataTransfer: { types: ["text/plain"], files: [] } }, false, true],
  ["files while disabled", drag, true, false],
])("takes no %s", (_, dragged, disabled, isLeftToBrowser) => {
  const onFiles = vi.fn();
  render(<Area name="Page" onFiles={onFiles} disabled={disabled} />);
  fireEvent.dragEnter(area("Page"), dragged);
  expect(area("Page").dataset.over).toBe("false");
  expect([fireEvent.drop(area("Page"), dragged), onFiles.mock.calls]).toEqual([isLeftToBrowser, []]);
});
