import { type ComponentProps, useState } from "react";
import type { OrderedTeams } from "../teams/use-ordered-teams";

export interface TeamRowDrag {
  isDragged: boolean;
  dropEdge: "before" | "after" | null;
  handlers: Pick<
    ComponentProps<"div">,
    "draggable" | "onDragStart" | "onDragOver" | "onDragLeave" | "onDrop" | "onDragEnd"
  >;
}

export function useTeamDrag({ ids, canMove, move }: OrderedTeams): (teamId: string) => TeamRowDrag {
  const [dragId, setDragId] = useState<string | null>(null);
  const [overId, setOverId] = useState<string | null>(null);
  const end = () => {
    setDragId(null);
    setOverId(null);
  };
  return (teamId) => ({
    isDragged: dragId === teamId,
    dropEdge: dragId && overId === teamId ? (ids.indexOf(dragId) < ids.indexOf(teamId) ? "after" : "before") : null,
    handlers: {
      draggable: true,
      onDragStart({ dataTransfer }) {
        dataTransfer.effectAllowed = "move";
        dataTransfer.setData("text/plain", teamId);
        setDragId(teamId);
      },
      onDragOver(event) {
        if (dragId && canMove(dragId, teamId)) {
          event.preventDefault();
          event.dataTransfer.dropEffect = "move";
          setOverId(teamId);
        }
      },
      onDragLeave: () => setOverId(null),
      onDrop(event) {
        event.preventDefault();
        if (dragId) {
          move(dragId, teamId);
        }
        end();
      },
      onDragEnd: end,
    },
  });
}
