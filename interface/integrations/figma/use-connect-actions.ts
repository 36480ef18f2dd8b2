import { msg } from "@shared/i18n/msg";
import type { FigmaConnection, FigmaTeamConnection } from "@shared/integrations/figma";
import { useAccountActions } from "../connect/use-account-actions";
import { figmaStatus, figmaTeamStatus, forgetFigmaProjects } from "./status";

const FIGMA = {
  service: "Figma",
  cancel: () => window.figma.cancelConnect(),
  nameOf: ({ email }: FigmaConnection) => email,
  connectFailure: msg("Could not connect Figma"),
  disconnectFailure: msg("Could not disconnect Figma"),
};

/** For the user's own account. */
export const useFigmaConnectActions = (onChanged?: () => unknown) =>
  useAccountActions({
    ...FIGMA,
    connect: () => window.figma.connect(),
    disconnect: () => window.figma.disconnect(),
    publish(connection) {
      forgetFigmaProjects();
      figmaStatus.commit(() => ({ connection }));
      onChanged?.();
    },
    reload: () => figmaStatus.outdate(),
  });

export const useFigmaTeamConnectActions = (teamId: string) =>
  useAccountActions({
    ...FIGMA,
    connect: () => window.figma.teamConnect(teamId),
    disconnect: () => window.figma.teamDisconnect(teamId),
    publish(connection: FigmaTeamConnection | null) {
      forgetFigmaProjects();
      figmaTeamStatus.commit((status) => ({ ...status, connection }), teamId);
    },
    reload: () => figmaTeamStatus.outdate(teamId),
  });
