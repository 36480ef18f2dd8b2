import type { OAuthGrant } from "@shared/integrations/outside-apps";
import { expect, it } from "vitest";
import { sortOAuthGrants } from "./grants";

const grant = (name: string, usedOn: number | null, status: OAuthGrant["status"] = "active"): OAuthGrant => ({
  id: name,
  client: { id: name, name, logoUrl: null },
  scopes: [],
  teams: [],
  status,
  createdAt: "2026-01-01T08:00:00.000Z",
  lastUsedAt: usedOn === null ? null : `2026-01-0${usedOn}T08:00:00.000Z`,
});

it("lists what needs attention first, then by last use, then by name", () => {
  const grants = [
    grant("Zeta", null),
    grant("Old", 2),
    grant("alpha", null),
    grant("Lapsed", null, "needs_attention"),
    grant("Recent", 5),
  ];
  expect(sortOAuthGrants(grants).map(({ id }) => id)).toEqual(["Lapsed", "Recent", "Old", "alpha", "Zeta"]);
});
