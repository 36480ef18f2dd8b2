import type { StaffImpersonationExchange } from "@shared/account/impersonation";
import { impersonationApi } from "@shared/api/impersonation";
import { dateTime, id } from "@shared/common/fields";
import { z } from "zod";
import { type Account, endSession, issueToken, randomSecret } from "../accounts";
import { API_PATH, OWN_ORIGIN } from "../addresses";
import { Records } from "../records";
import { refuse } from "../refusal";
import { serve } from "../routes";
import type { Service } from "../state";

const impersonationSchema = z.object({
  id,
  /** The code in the staff member's link. It can be exchanged for a token once, and is null afterwards. */
  exchangeCode: z.string().nullable(),
  targetUserId: id,
  targetUsername: z.string(),
  expiresAt: dateTime,
});

/** The impersonations that were started in the staff console. */
const impersonations = new Records("impersonations", impersonationSchema, { missing: "TOKEN_INVALID" });

const apiBaseUrl = `${OWN_ORIGIN}${API_PATH}`;

/** Returns the link that the staff console would show. */
export function inviteToImpersonate(service: Service, staff: Account, target: Account, seconds: number): string {
  const draft = {
    exchangeCode: randomSecret(),
    targetUserId: target.id,
    targetUsername: target.username,
    expiresAt: new Date(Date.now() + seconds * 1000).toISOString(),
  };
  const { id: sessionId } = impersonations.insert(service, { owner: staff.id, team: null }, draft);
  const query = new URLSearchParams({ ...draft, sessionId, actorUserId: staff.id });
  // Not encoded like the rest of the query, because `OWN_ORIGIN` wouldn't be replaced by the real address then.
  return `tarnivex://staff/impersonate?${query}&apiBaseUrl=${apiBaseUrl}`;
}

const part = (value: object) => Buffer.from(JSON.stringify(value)).toString("base64url");

function writeToken({
  actorUserId,
  targetUserId,
  sessionId,
  expiresAt,
}: Omit<StaffImpersonationExchange, "accessToken">) {
  const exp = Math.floor(Date.parse(expiresAt) / 1000);
  const claims = { imp: true, act: actorUserId, sub: targetUserId, sid: sessionId, exp };
  return [part({ alg: "HS256", typ: "JWT" }), part(claims), randomSecret()].join(".");
}

export const impersonationRoutes = serve(impersonationApi, {
  exchange({ service, body: { sessionId, exchangeCode } }) {
    const row = impersonations.find(service, sessionId);
    if (row?.record.exchangeCode !== exchangeCode) {
      return refuse(401, "TOKEN_INVALID");
    }
    impersonations.change(service, row, { exchangeCode: null });
    const { targetUserId, targetUsername, expiresAt } = row.record;
    const identity = { targetUserId, targetUsername, actorUserId: row.owner, sessionId, expiresAt, apiBaseUrl };
    const accessToken = writeToken(identity);
    const seconds = (Date.parse(expiresAt) - Date.now()) / 1000;
    issueToken(service, targetUserId, { kind: "access", seconds, sessionId, secret: accessToken });
    return { ...identity, accessToken };
  },

  release({ service, user }) {
    for (const row of impersonations.all(service).filter(({ record }) => record.targetUserId === user.id)) {
      endSession(service, row.record.id);
      impersonations.remove(service, row);
    }
    return undefined;
  },
});
