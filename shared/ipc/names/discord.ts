import type { NamesOf } from "../requests";

export const discordNames: NamesOf<"discord"> = {
  list: true,
  create: true,
  update: true,
  remove: true,
  test: true,
};
