// @vitest-environment jsdom
import { cleanup, fireEvent, render } from "@testing-library/react";
import { afterEach, expect, it } from "vitest";
import { AvatarMark } from "./avatar";
import { Picture } from "./picture";

afterEach(cleanup);

const draw = (src: string) => render(<Picture src={src} alt="" fallback="M" />).container;

it.each([
  ["https://pictures.example/a.png", true],
  ["data:image/png;base64,AAAA", true],
  ["data:image/svg+xml;base64,AAAA", false],
  ["file://pictures.example/a.png", false],
  ["\\\\pictures.example\\a.png", false],
  ["http://pictures.example/a.png", false],
  ["//pictures.example/a.png", false],
  ["data:text/html,a", false],
  ["a.png", false],
])("%s is loaded: %s", (src, isLoaded) => expect(draw(src).querySelector("img") !== null).toBe(isLoaded));

it.each([
  [10_000, 10_000, "", "visible"],
  [23_000, 23_000, "M", undefined],
])("hides a picture of %i × %i until its size is known", (naturalWidth, naturalHeight, text, visibility) => {
  const container = draw("https://pictures.example/a.png");
  const image = container.querySelector("img") ?? expect.unreachable("No picture");
  expect(getComputedStyle(image).visibility).toBe("hidden");
  Object.defineProperties(image, { naturalWidth: { value: naturalWidth }, naturalHeight: { value: naturalHeight } });
  fireEvent.load(image);
  const shown = container.querySelector("img");
  expect([container.textContent, shown ? getComputedStyle(shown).visibility : undefined]).toEqual([text, visibility]);
});

it("shows a person's initials until their picture is loaded", () => {
  const { container } = render(<AvatarMark tone="c1" text="ML" avatarUrl="https://pictures.example/a.png" />);
  expect(container.querySelector("[data-initials=ML]")).not.toBeNull();
  const image = container.querySelector("img") ?? expect.unreachable("No picture");
  expect(getComputedStyle(image).visibility).toBe("hidden");
});
