import {
  cloudConnectionsApi,
  dropboxConnectApi,
  googleDriveConnectApi,
  oneDriveConnectApi,
} from "@shared/api/cloud-connections";
import { id } from "@shared/common/fields";
import { cloudConnectionSchema, cloudSettingsResponseSchema } from "@shared/integrations/cloud-drives";
import type { DriveLinkKind } from "@shared/productivity/task-links";
import { userRef } from "../outside/accounts";
import { askConsent } from "../outside/consent";
import { type DriveQuery, listDriveFiles } from "../outside/drive-content";
import { Records } from "../records";
import { refuse } from "../refusal";
import { type Caller, serve } from "../routes";

const CONNECTION_LIMIT = 5;

export const drives = new Records("cloud-connections", cloudConnectionSchema.omit({ canDisconnect: true }), {
  missing: "CLOUD_CONNECTION_NOT_FOUND",
});
const settings = new Records("cloud-settings", cloudSettingsResponseSchema.extend({ id }), { missing: "NOT_FOUND" });

const settingsOf = ({ service, team }: Caller) => settings.all(service).find((row) => row.team === team?.id);
const modeOf = (call: Caller) => settingsOf(call)?.record.accountMode ?? "member";

/** A shared account is everybody's, any other its owner's alone. */
const mine = (call: Caller) =>
  drives
    .all(call.service)
    .filter((row) => row.team === call.team?.id && row.record.scope === modeOf(call))
    .filter((row) => row.record.scope === "shared" || row.owner === call.user.id);

const find = (call: Caller) =>
  mine(call).find(({ record }) => record.id === call.id) ?? refuse(404, "CLOUD_CONNECTION_NOT_FOUND");

const files = (call: Caller & { query: DriveQuery }) => listDriveFiles(find(call).record.provider, call.query);

export const cloudConnectionRoutes = [
  ...serve(cloudConnectionsApi, {
    list: (call) => ({
      accountMode: modeOf(call),
      limit: CONNECTION_LIMIT,
      connections: mine(call).map(({ owner, record }) => ({ ...record, canDisconnect: owner === call.user.id })),
    }),
    updateSettings(call) {
      const { service, user, body } = call;
      const row = settingsOf(call);
      return row
        ? settings.change(service, row, body)
        : settings.insert(service, { owner: user.id, team: call.path.teamId }, body);
    },
    disconnect(call) {
      drives.remove(call.service, find(call));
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

function connecting(provider: DriveLinkKind) {
  return {
    connect: ({ body }: { body: { redirectUri: string } }) => askConsent(provider, body.redirectUri),
    complete(call: Caller) {
      const { service, user, team } = call;
      const known = mine(call).find(({ record }) => record.provider === provider && record.accountEmail === user.email);
      const connected = { health: "active", connectedAt: new Date().toISOString() };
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
      return { ...connection, canDisconnect: true };
    },
  };
}
