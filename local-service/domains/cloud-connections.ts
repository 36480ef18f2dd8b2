/*
 * Keeps the connections to cloud drives and lists the files behind them. A team's account mode
 * decides whose connections count: in shared mode the team's common ones, otherwise each member's
 * own. That mode feeds mine, through which listing, finding, the limit and reconnecting all pass,
 * and mayConnect, which guards connecting and disconnecting. The three providers share one pair of
 * connect handlers and one file handler.
 */
import {
  cloudConnectionsApi,
  dropboxConnectApi,
  googleDriveConnectApi,
  oneDriveConnectApi,
} from "@shared/api/cloud-connections";
import { id } from "@shared/common/fields";
import { cloudConnectionSchema, cloudSettingsResponseSchema } from "@shared/integrations/cloud-drives";
import type { DriveLinkKind } from "@shared/productivity/task-links";
import { roleAmong } from "../access";
import { mayManage, userRef } from "../outside/accounts";
import { askConsent } from "../outside/consent";
import { type DriveQuery, listDriveFiles } from "../outside/drive-content";
import { Records } from "../records";
import { refuse } from "../refusal";
import { type Caller, serve } from "../routes";

const CONNECTION_LIMIT = 3;

/**
 * canDisconnect is left out of the stored record because it depends on who asks. The handlers add
 * it to their answers.
 */
export const drives = new Records("cloud-connections", cloudConnectionSchema.omit({ canDisconnect: true }), {
  missing: "CLOUD_CONNECTION_NOT_FOUND",
});
const settings = new Records("cloud-settings", cloudSettingsResponseSchema.extend({ id }), { missing: "NOT_FOUND" });

const settingsOf = ({ service, team }: Caller) => settings.all(service).find((row) => row.team === team?.id);
/**
 * A team that has saved no settings counts as being in member mode.
 */
const modeOf = (call: Caller) => settingsOf(call)?.record.accountMode ?? "member";

/** The accounts that the user can use: the team's shared ones, or only their own. */
const mine = (call: Caller) =>
  drives
    .all(call.service)
    .filter((row) => row.team === call.team?.id && row.record.scope === modeOf(call))
    .filter((row) => row.record.scope === "shared" || row.owner === call.user.id);

/**
 * In member mode everyone handles their own accounts. Shared accounts need the right to manage.
 */
const mayConnect = (call: Caller) => modeOf(call) === "member" || mayManage(call);

const allowed = <Call extends Caller>(call: Call): Call => (mayConnect(call) ? call : refuse(403, "FORBIDDEN"));

/**
 * Searches what the caller can use, so another member's own connection is reported as missing, not
 * as forbidden.
 */
const find = (call: Caller) =>
  mine(call).find(({ record }) => record.id === call.id) ?? refuse(404, "CLOUD_CONNECTION_NOT_FOUND");

/**
 * The provider is read from the stored connection, not from the operation that was called.
 */
const files = (call: Caller & { query: DriveQuery }) => listDriveFiles(find(call).record.provider, call.query);

export const cloudConnectionRoutes = [
  ...serve(cloudConnectionsApi, {
    list: (call) => ({
      accountMode: modeOf(call),
      limit: CONNECTION_LIMIT,
      connections: mine(call).map(({ record }) => ({ ...record, canDisconnect: mayConnect(call) })),
    }),
    // Changing the mode leaves the connections alone. Those of the other scope drop out of mine
    // and show up again if the mode is switched back.
    updateSettings(call) {
      const { service, user, team, body } = call;
      if (roleAmong(team?.members ?? [], user.id) !== "owner") {
        refuse(403, "FORBIDDEN");
      }
      const row = settingsOf(call);
      return row
        ? settings.change(service, row, body)
        : settings.insert(service, { owner: user.id, team: call.path.teamId }, body);
    },
    disconnect(call) {
      // The permission is checked first, so a member without it gets 403 whether or not the
      // connection exists.
      drives.remove(call.service, find(allowed(call)));
      return { message: "Disconnected" };
    },
    listGoogleDriveFiles: files,
    listOneDriveFiles: files,
    listDropboxFiles: files,
  }),
  ...serve(googleDriveConnectApi, connecting("google_drive")),
  ...serve(oneDriveConnectApi, connecting("onedrive")),
  ...serve(dropboxConnectApi, connecting("dropbox")),
];

/**
 * Builds the connect and complete handlers for one provider. As a function declaration it is
 * hoisted, which lets the routes above call it while the module loads.
 */
function connecting(provider: DriveLinkKind) {
  return {
    connect: (call: Caller & { body: { redirectUri: string } }) => askConsent(provider, allowed(call).body.redirectUri),
    complete(call: Caller) {
      const { service, user, team } = allowed(call);
      // The same provider and email mean a reconnection, which refreshes the existing record
      // instead of adding a second one.
      const known = mine(call).find(({ record }) => record.provider === provider && record.accountEmail === user.email);
      const connected = { health: "active", connectedAt: new Date().toISOString() };
      // A reconnection passes even at the limit: with three connections, renewing one works, while
      // a new one is refused.
      if (!known && mine(call).length >= CONNECTION_LIMIT) {
        return refuse(409, "CLOUD_CONNECTION_LIMIT");
      }
      const connection = known
        ? drives.change(service, known, connected)
        : drives.insert(
            service,
            { owner: user.id, team: team?.id ?? null },
            { provider, scope: modeOf(call), accountEmail: user.email, connectedBy: userRef(user), ...connected },
          );
      // allowed has already established that this caller may disconnect, so the flag needs no
      // second check.
      return { ...connection, canDisconnect: true };
    },
  };
}
