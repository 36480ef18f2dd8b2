import { expect, it } from "vitest";
import { encodeAvatar, fitAvatarSize, prepareAvatarDataUrl } from "./avatar-image";

it.each([
  [4000, 3000, 256, 192],
  [100, 50, 100, 50],
  [1, 10_000, 1, 256],
])("%i × %i becomes %i × %i", (width, height, ...fitted) => {
  expect(Object.values(fitAvatarSize({ width, height }))).toEqual(fitted);
});

it("saves a profile picture in the best quality that is small enough", () => {
  const encode = (quality: number) => String(quality).padEnd(quality > 0.55 ? 80_001 : 80_000);
  expect(encodeAvatar(encode).trim()).toBe("0.55");
  expect(() => encodeAvatar(() => "x".repeat(80_001))).toThrow("Image is too large after compression.");
});

it("refuses an SVG image, which could stop the window", async () => {
  const file = new File(["<svg/>"], "me.svg", { type: "image/svg+xml" });
  await expect(prepareAvatarDataUrl(file)).rejects.toThrow("Choose a JPG, PNG, WebP, or GIF image.");
});
