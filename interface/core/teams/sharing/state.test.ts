import { expect, it } from "vitest";
import { buildTeamSharingPayload, replaySharingEdit } from "./state";

/** "team", "nobody", or the people with access. An editor is in capital letters. */
function sharing(text: string) {
  const people = text.split(" ");
  return text === "team" || text === "nobody"
    ? buildTeamSharingPayload({ visibility: text === "team" ? "public" : "private" })
    : buildTeamSharingPayload({
        visibility: "restricted",
        sharedWithUserIds: people.map((person) => person.toLowerCase()),
        editorUserIds: people.filter((person) => person !== person.toLowerCase()).map((person) => person.toLowerCase()),
      });
}

it.each([
  ["adds a person without giving access back to one just removed", "ann ben", "ann ben cleo", "ann", "ann cleo"],
  ["removes a person without removing one just added", "ann ben", "ann", "ann ben cleo", "ann cleo"],
  ["lets a person edit, but not one just removed", "ann ben", "ANN BEN", "ann", "ANN"],
  ["shares with a person though somebody has just removed the only other one", "ann", "ann ben", "nobody", "ben"],
  ["leaves nobody if each has removed a person", "ann ben", "ann", "ben", "nobody"],
  ["leaves it open to the team if somebody has just opened it", "ann", "ann ben", "team", "team"],
  ["makes it private, whomever somebody has just added", "ann", "nobody", "ann ben", "nobody"],
  ["closes it to the team but for one person", "team", "ann", "team", "ann"],
])("%s", (_, seen, edited, stored, expected) => {
  expect(replaySharingEdit(sharing(seen), sharing(edited), sharing(stored))).toEqual(sharing(expected));
});
