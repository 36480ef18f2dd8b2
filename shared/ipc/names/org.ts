import type { NamesOf } from "../requests";

export const orgNames: NamesOf<"org"> = {
  getResolvedPermissions: true,
  listMemberships: true,
  updateMembership: true,
  getPolicy: true,
  updatePolicy: true,
  getPermissionOverrides: true,
  updatePermissionOverrides: true,
  listAdminSubtree: true,
  listActivity: true,
};
