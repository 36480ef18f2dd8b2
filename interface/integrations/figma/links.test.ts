// @vitest-environment jsdom
import { expect, it, vi } from "vitest";
import { openFigmaUrl, validateFigmaLinkInput } from "./links";

const FILE = "https://www.figma.com/design/abcde12345";
const existing = [{ fileKey: "abcde12345", nodeId: "12-34" }];

it.each([
  ["  ", { status: "empty", message: null }],
  ["http://www.figma.com/design/abcde12345", { status: "invalid", url: null }],
  ["figma.com/design/abcde12345/Name", { status: "ok", url: FILE, message: "Adds a Figma design link" }],
  [`${FILE}?node-id=1:2`, { status: "ok", url: `${FILE}?node-id=1-2` }],
  ["figma.com/proto/abcde12345?node-id=12%3A34", { status: "duplicate", canSubmit: false }],
])("checks the pasted text %j", (text, check) => expect(validateFigmaLinkInput(text, existing)).toMatchObject(check));

it("says that a task has ten Figma links already, whatever is typed", () => {
  const ten = Array.from({ length: 10 }, (_, index) => ({ fileKey: `file${index}`, nodeId: null }));
  expect(validateFigmaLinkInput("", ten).status).toBe("limit");
  expect(validateFigmaLinkInput(FILE, ten.slice(1)).status).toBe("ok");
});

it("opens nothing but a complete Figma link", () => {
  const open = vi.spyOn(window, "open").mockReturnValue(null);
  expect(
    ["https://elsewhere.example/design/abcde12345", "figma.com/design/abcde12345", FILE].map(openFigmaUrl),
  ).toEqual([false, false, true]);
  expect(open.mock.calls.map(([url]) => url)).toEqual([FILE]);
});
