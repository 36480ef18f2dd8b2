import type { NamesOf } from "../requests";

export const authNames: NamesOf<"auth"> = {
  register: true,
  login: true,
  logout: true,
  refresh: true,
  me: true,
  getSession: true,
  hasRefreshToken: true,
};
