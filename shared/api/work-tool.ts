import type { z } from "zod";
import { messageResponseSchema } from "../common/message";
import { connecting } from "./connecting";
import { op } from "./operation";

type RecordName =
  | "connection"
  | "teamConnection"
  | "status"
  | "teamStatus"
  | "connectRequest"
  | "connectResponse"
  | "completeRequest"
  | "bindings"
  | "binding"
  | "createBinding"
  | "updateBinding"
  | "importPreview"
  | "importResult"
  | "syncResult";
type WorkToolRecords = Readonly<Record<RecordName, z.ZodType>>;

/** What all work tools answer alike, for a team or, without one, for the user alone. */
export function workToolOperations<const Tool extends string, Records extends WorkToolRecords>(
  tool: Tool,
  records: Records,
) {
  // Keeps each record's own type, which reading it from `records` would widen.
  const own = <Name extends RecordName>(name: Name): Records[Name] => records[name];
  const binding = { answer: own("binding"), checked: true } as const;
  const message = { answer: messageResponseSchema };
  return {
    disconnect: op(`DELETE /teams/:teamId?/integrations/${tool}`, message),
    listBindings: op(`GET /teams/:teamId?/integrations/${tool}/bindings`, { answer: own("bindings") }),
    createBinding: op(`POST /teams/:teamId?/integrations/${tool}/bindings`, { body: own("createBinding"), ...binding }),
    updateBinding: op(`PATCH /teams/:teamId?/integrations/${tool}/bindings/:bindingId`, {
      body: own("updateBinding"),
      ...binding,
    }),
    deleteBinding: op(`DELETE /teams/:teamId?/integrations/${tool}/bindings/:bindingId`, message),
    previewImport: op(`POST /teams/:teamId?/integrations/${tool}/bindings/:bindingId/import/preview`, {
      answer: own("importPreview"),
    }),
    runImport: op(`POST /teams/:teamId?/integrations/${tool}/bindings/:bindingId/import`, {
      answer: own("importResult"),
    }),
    syncNow: op(`POST /teams/:teamId?/integrations/${tool}/bindings/:bindingId/sync`, { answer: own("syncResult") }),
  };
}

/** The account behind a work tool. A team's tells who connected it, so its records are others than the user's. */
export function workToolAccounts<const Tool extends string, Records extends WorkToolRecords>(
  tool: Tool,
  records: Records,
) {
  const own = <Name extends RecordName>(name: Name): Records[Name] => records[name];
  const handshake = {
    connectRequest: own("connectRequest"),
    connectResponse: own("connectResponse"),
    completeRequest: own("completeRequest"),
  };
  return {
    personal: {
      getStatus: op(`GET /integrations/${tool}/status`, { answer: own("status") }),
      ...connecting(`/integrations/${tool}`, { ...handshake, connection: own("connection") }),
    },
    team: {
      getStatus: op(`GET /teams/:teamId/integrations/${tool}/status`, { answer: own("teamStatus") }),
      ...connecting(`/teams/:teamId/integrations/${tool}`, { ...handshake, connection: own("teamConnection") }),
    },
  };
}
