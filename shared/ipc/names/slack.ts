import type { NamesOf } from "../requests";

export const slackNames: NamesOf<"slack"> = {
  getStatus: "service",
  connect: "main",
  cancelConnect: "main",
  completeAccountLink: "service",
  disconnect: "service",
  listChannels: "service",
  createDestination: "service",
  updateDestination: "service",
  removeDestination: "service",
  testDestination: "service",
};
