import type { NamesOf } from "../requests";

export const orgNames: NamesOf<"org"> = {
  getResolvedPermissions: "service",
  listMemberships: "service",
  updateMembership: "service",
  getPolicy: "service",
  updatePolicy: "service",
  getPermissionOverrides: "service",
  updatePermissionOverrides: "service",
  listAdminSubtree: "service",
  listActivity: "service",
};
