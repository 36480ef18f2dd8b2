import { expect, it } from "vitest";
import { clientUpdateVersionSchema, updateClientUpdatePolicyRequestSchema } from "./update-policy";
import {
  compareClientVersions,
  resolveClientUpdateLevel,
  resolveDownloadEffectivePercent,
  resolveDownloadPercent,
} from "./updates";

it.each([
  ["1.2.10", "1.2.9", 1],
  ["1.10.0", "1.9.9", 1],
  ["1.9.9", "2.0.0", -1],
  ["v1.2.3", "1.2.3", 0],
  ["1.2.3-beta.4", "01.02.03", 0],
  ["1.2", "1.2.0", null],
  ["1.2.0", "", null],
])("compares the versions %s and %s by their numbers", (first, second, expected) => {
  expect(compareClientVersions(first, second)).toBe(expected);
});

it.each([
  ["2.0.0", "1.5.0", "1.9.0", "required"],
  [null, "2.0.0", "1.9.9", "recommended"],
  [null, "2.0.0", "2.0.0", "ok"],
  ["2.0.0", null, "2.0.0", "ok"],
  ["2.0.0", "2.0.0", "unknown", "ok"],
  ["2.0.0", "2.0.0", "", "ok"],
])(
  "with the minimum version %s and the recommended one %s, version %s is %s",
  (minimumVersion, recommendedVersion, running, level) => {
    expect(resolveClientUpdateLevel({ minimumVersion, recommendedVersion }, running)).toBe(level);
  },
);

it("never blocks a client without a policy", () => {
  expect(resolveClientUpdateLevel(null, "0.0.1")).toBe("ok");
});

it.each([
  [" 1.2.3 ", "1.2.3"],
  ["v1.2.3", undefined],
  ["1.2.3-beta", undefined],
  ["1.2.123456", undefined],
])("reads the version %j in an update policy as %j", (version, kept) => {
  expect(clientUpdateVersionSchema.safeParse(version).data).toBe(kept);
});

it("reads blank fields of a new update policy as not set, and refuses missing ones", () => {
  const cleared = { minimumVersion: " ", recommendedVersion: "", message: "  " };
  expect(updateClientUpdatePolicyRequestSchema.parse(cleared)).toEqual({
    minimumVersion: null,
    recommendedVersion: null,
    message: null,
  });
  const { message: _, ...incomplete } = cleared;
  expect(updateClientUpdatePolicyRequestSchema.safeParse(incomplete).success).toBe(false);
});

it("refuses to recommend a version that is not allowed", () => {
  const policy = { minimumVersion: "2.0.0", recommendedVersion: "1.9.0", message: null };
  const { error } = updateClientUpdatePolicyRequestSchema.safeParse(policy);
  expect(error?.issues.map((issue) => issue.path)).toEqual([["recommendedVersion"]]);
  expect(updateClientUpdatePolicyRequestSchema.safeParse({ ...policy, recommendedVersion: "2.0.0" }).success).toBe(
    true,
  );
});

it.each([
  [1000, 1000, 100, 99],
  [250, 1000, 80, 25],
  [5, 0, 40, 40],
  [5, 0, Number.NaN, 0],
  [0, 0, undefined, 0],
])(
  "shows the progress of an update with %d of %d bytes and %s reported as %d percent",
  (transferred, total, reported, percent) => {
    expect(resolveDownloadPercent(transferred, total, reported)).toBe(percent);
  },
);

it("reads a download's progress from the updater's status", () => {
  expect(resolveDownloadEffectivePercent(0, 40, 100)).toBe(40);
  expect(resolveDownloadEffectivePercent(40)).toBe(40);
});
