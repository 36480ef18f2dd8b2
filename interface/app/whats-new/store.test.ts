import { expect, it } from "vitest";
import { resolveWhatsNewUnseen } from "./store";

const RELEASES = ["2.11.0", "2.10.0", "2.9.0", "2.1.0"].map((version) => ({
  version,
  date: "",
  major: version === "2.9.0",
  items: [],
}));

it.each([
  ["2.1.0", "2.10.1", ["2.10.0", "2.9.0"], true],
  ["2.9.0", "2.10.0", ["2.10.0"], false],
  ["2.10.0", "2.10.0", undefined, undefined],
  ["3.0.0", "2.9.0", undefined, undefined],
])("from %s to %s leaves %j unseen", (lastSeen, current, versions, hasMajor) => {
  const unseen = resolveWhatsNewUnseen(current, lastSeen, RELEASES);
  expect([unseen?.releases.map(({ version }) => version), unseen?.hasMajor]).toEqual([versions, hasMajor]);
});
