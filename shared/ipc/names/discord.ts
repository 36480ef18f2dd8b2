import type { NamesOf } from "../requests";

export const discordNames: NamesOf<"discord"> = {
  list: "service",
  create: "service",
  update: "service",
  remove: "service",
  test: "service",
};
