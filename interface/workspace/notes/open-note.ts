import type { TeamNote } from "@shared/teams/notes";
import { useEffect, useState } from "react";
import { useSearchParams } from "react-router";
import { useAddressWriter, withParams } from "../../base/address-writer";
import { useIsShown } from "../../kit";
import { teamNotes } from "./store";

const NOTE_PARAM = "note";

/**
 * The open note is the one that the address names. Where it names none of the list, the last one stays open, else the
 * first is, and the address is put right.
 */
export function useOpenTeamNote(teamId: string, notes: readonly TeamNote[]) {
  const isShown = useIsShown();
  const [query] = useSearchParams();
  const write = useAddressWriter();
  // While the tab is hidden, the address belongs to another.
  const namedId = isShown ? query.get(NOTE_PARAM) : null;
  const [lastId, setLastId] = useState<string | null>(null);
  const open = notes.find(({ id }) => id === namedId) ?? notes.find(({ id }) => id === lastId) ?? notes[0];
  const openId = open?.id ?? null;
  if (openId !== lastId) {
    setLastId(openId);
  }

  useEffect(() => {
    if (openId === null || openId === namedId) {
      return;
    }
    let isWanted = true;
    const isListed = (id: string | null) => teamNotes.list.peek(teamId)?.some((note) => note.id === id);
    const putRight = () =>
      isWanted &&
      write(({ params }) => (isListed(params.get(NOTE_PARAM)) ? null : withParams(params, { [NOTE_PARAM]: openId })));
    if (namedId === null) {
      putRight();
    } else {
      // A link may lead to a note that is newer than the list.
      teamNotes.list.load(teamId, { force: true }).then(putRight, putRight);
    }
    return () => {
      isWanted = false;
    };
  }, [teamId, openId, namedId, write]);

  return {
    openId,
    openNote: (id: string | null) =>
      write(({ params }) => withParams(params, { tab: "work", section: "notes", [NOTE_PARAM]: id })),
  };
}
