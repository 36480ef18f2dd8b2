import type { NamesOf } from "../requests";

export const slackNames: NamesOf<"slack"> = {
  getStatus: true,
  connect: true,
  cancelConnect: true,
  completeAccountLink: true,
  disconnect: true,
  listChannels: true,
  createDestination: true,
  updateDestination: true,
  removeDestination: true,
  testDestination: true,
};
