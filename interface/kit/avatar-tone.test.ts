import { expect, it } from "vitest";
import { avatarToneForId, teamInitials } from "./avatar-tone";

it("gives an id its tone", () => expect(["a", "b", "abc"].map(avatarToneForId)).toEqual(["c2", "c3", "c1"]));

it.each([
  ["  ", "?"],
  ["design", "DE"],
  [" harbour  city bikes", "HC"],
  ["🚲 crew", "🚲C"],
])("shortens the team %j to %s", (name, initials) => expect(teamInitials(name)).toBe(initials));
