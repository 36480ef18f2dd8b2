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

const BINDING_GONE = {
  asana: "ASANA_BINDING_NOT_FOUND",
  notion: "NOTION_BINDING_NOT_FOUND",
  trello: "TRELLO_BINDING_NOT_FOUND",
} as const;

/** The operations that all work tools have. Without a team they are about the user's own account. */
export function workToolOperations<const Tool extends keyof typeof BINDING_GONE, Records extends WorkToolRecords>(
  tool: Tool,
  records: Records,
) {
  // Keeps the exact type of each record. Reading `records[name]` directly would give a wider type.
  const own = <Name extends RecordName>(name: Name): Records[Name] => records[name];
  const binding = { answer: own("binding"), checked: true } as const;
  const message = { answer: messageResponseSchema };
  return {
    disconnect: op(`DELETE /teams/:teamId?/integrations/${tool}`, message),
    listBindings: op(`GET /teams/:teamId?/integrations/${tool}/bindings`, { answer: own("bindings") }),
    createBinding: op(`POST /teams/:teamId?/integrations/${tool}/bindings`, {
      body: own("createBinding"),
      ...binding,
      once: true,
    }),
    updateBinding: op(`PATCH /teams/:teamId?/integrations/${tool}/bindings/:bindingId`, {
      body: own("updateBinding"),
      ...binding,
    }),
    deleteBinding: op(`DELETE /teams/:teamId?/integrations/${tool}/bindings/:bindingId`, {
      ...message,
      gone: BINDING_GONE[tool],
    }),
    previewImport: op(`POST /teams/:teamId?/integrations/${tool}/bindings/:bindingId/import/preview`, {
      answer: own("importPreview"),
    }),
    runImport: op(`POST /teams/:teamId?/integrations/${tool}/bindings/:bindingId/import`, {
      answer: own("importResult"),
    }),
    syncNow: op(`POST /teams/:teamId?/integrations/${tool}/bindings/:bindingId/sync`, { answer: own("syncResult") }),
  };
}

/** The operations for the connected account of a work tool. For a team, the answer also says who connected it. */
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
