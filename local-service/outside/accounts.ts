import type { IntegrationProvider } from "@shared/integrations/connect";
import { canManageTeamSettings } from "@shared/teams/roles";
import { roleAmong } from "../access";
import type { Records } from "../records";
import { refuse } from "../refusal";
import type { Caller } from "../routes";
import { askConsent } from "./consent";

type Place = Pick<Caller, "service" | "user" | "team">;

export const userRef = ({ id, username }: Caller["user"]) => ({ id, username });

/** Users may manage their own accounts. Those of a team are managed by its owner and admins. */
export const mayManage = ({ user, team }: Place): boolean =>
  !team || canManageTeamSettings(roleAmong(team.members, user.id));

export const managed = <Call extends Place>(call: Call): Call => (mayManage(call) ? call : refuse(403, "FORBIDDEN"));

/** The accounts at one provider. Each team can have one, and each user one of their own. */
export function outsideAccounts<Rec extends { id: string }, Draft>(
  provider: IntegrationProvider,
  accounts: Records<Rec, Draft>,
  /** Returns what the provider says about the user who connects an account. */
  describe: (user: Caller["user"]) => object,
) {
  const find = ({ service, user, team }: Place) =>
    accounts.all(service).find((row) => row.team === (team?.id ?? null) && (team !== null || row.owner === user.id));

  const disconnect = (call: Place) => {
    const row = find(managed(call));
    if (row) {
      accounts.remove(call.service, row);
    }
    return { message: "Disconnected" };
  };

  const complete = (call: Place): Rec => {
    disconnect(call);
    const { service, user, team } = call;
    return accounts.insert(
      service,
      { owner: user.id, team: team?.id ?? null },
      { health: "active", connectedAt: new Date().toISOString(), connectedBy: userRef(user), ...describe(user) },
    );
  };

  return {
    current: (call: Place): Rec | null => find(call)?.record ?? null,
    disconnect,
    complete,
    getStatus: (call: Place) => ({ connection: find(call)?.record ?? null }),
    connect: (call: Place & { body: { redirectUri: string } }) => askConsent(provider, managed(call).body.redirectUri),
  };
}
