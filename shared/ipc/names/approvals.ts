import type { NamesOf } from "../requests";

export const approvalsNames: NamesOf<"approvals"> = {};
