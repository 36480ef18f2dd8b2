import type { IncomingMessage, ServerResponse } from "node:http";
import { pipeline } from "node:stream/promises";
import { setTimeout as wait } from "node:timers/promises";
import { teamsApi } from "@shared/api/teams";
import { z } from "zod";
import { roleAmong } from "./access";
import { authenticate } from "./accounts";
import { API_PATH, OWN_ORIGIN } from "./addresses";
import { controls } from "./control-routes";
import type { InterferenceRequest, SeenRequest } from "./controls";
import { ROUTES } from "./domains";
import { teamOnView } from "./domains/team-people";
import { type Team, teams } from "./domains/team-records";
import { FileAnswer, receiveFile } from "./files";
import { callbackRoutes, Redirect } from "./outside/consent-answers";
import { Refusal, refuse } from "./refusal";
import { findRoute, type Route, readPlaces } from "./routes";
import type { Service } from "./state";

const SEEN_LIMIT = 10_000;
const BESIDE_API = [...controls, ...callbackRoutes];

function send(response: ServerResponse, seen: SeenRequest, status: number, answer: unknown): void {
  seen.status = status;
  if (answer instanceof FileAnswer) {
    response.writeHead(status, { "Content-Type": answer.mimeType, "Content-Length": answer.sizeBytes });
    pipeline(answer.content, response).catch(() => response.destroy());
    return;
  }
  if (answer instanceof Redirect) {
    response.writeHead(302, { Location: answer.address }).end();
    return;
  }
  const origin = `http://${response.req.headers.host}`;
  const text = answer === undefined ? "" : JSON.stringify(answer).replaceAll(OWN_ORIGIN, origin);
  response.writeHead(text ? status : 204, { "Content-Type": "application/json" }).end(text);
}

async function readBody(request: IncomingMessage): Promise<unknown> {
  const chunks: Buffer[] = [];
  for await (const chunk of request) {
    chunks.push(chunk);
  }
  const text = Buffer.concat(chunks).toString();
  try {
    return text ? JSON.parse(text) : {};
  } catch {
    return refuse(400, "VALIDATION_ERROR", { body: "Not JSON" });
  }
}

/** A key that appears several times becomes a list. */
const readQuery = (search: URLSearchParams) =>
  Object.fromEntries(
    Array.from(search, ([name, value]) => {
      const values = search.getAll(name);
      return [name, values.length > 1 ? values : value];
    }),
  );

function check(schema: z.ZodType | undefined, value: unknown): unknown {
  const checked = schema?.safeParse(value);
  if (checked?.success === false) {
    const fields = checked.error.issues.map((issue) => [issue.path.join(".") || "body", issue.message]);
    return refuse(400, "VALIDATION_ERROR", Object.fromEntries(fields));
  }
  return checked?.data;
}

/** Users who aren't members get the same answer as for a team that doesn't exist. */
function teamOf(service: Service, teamId: string, userId: string): Team {
  const team = teams.find(service, teamId)?.record;
  return team && roleAmong(service.membersOf(teamId), userId) ? team : refuse(404, "TEAM_NOT_FOUND");
}

async function run(service: Service, route: Route, request: IncomingMessage, url: URL, line: string) {
  const { operation, handle } = route;
  const path = readPlaces(route, line);
  // The id of a company is the id of its root team.
  const { rootTeamId, teamId = rootTeamId, ...others } = path;
  const { authorization } = request.headers;
  const user = operation.anonymous && !authorization ? undefined : authenticate(service, authorization);
  const takesFile = operation.body instanceof z.ZodFile;
  const given = takesFile ? await receiveFile(service, request) : await readBody(request);
  const findTeam = operation === teamsApi.operations.get ? teamOnView : teamOf;
  const result = await handle({
    service,
    path,
    id: Object.values(others)[0] ?? "",
    ...(user && { user }),
    team: teamId && user ? findTeam(service, teamId, user.id) : null,
    query: check(operation.query, readQuery(url.searchParams)),
    body: takesFile ? given : check(operation.body, given),
  });
  return operation.answer ? operation.answer.parse(result) : result;
}

function meetInterference(service: Service, lines: readonly unknown[]): InterferenceRequest | undefined {
  const met = service.interferences.find(({ request }) => request === undefined || lines.includes(request));
  if (met) {
    met.times -= 1;
    service.interferences = service.interferences.filter(({ times }) => times > 0);
  }
  return met;
}

/** Does what a test has requested with the control `interfere`. Throws if the request must not continue. */
async function interfere(service: Service, response: ServerResponse, met: InterferenceRequest): Promise<void> {
  if (met.held) {
    await new Promise<void>((goOn) => service.held.push(goOn));
  }
  await wait(met.delayMs);
  if (met.cut) {
    response.destroy();
    throw new Error("The connection was cut");
  }
  if (met.failure) {
    throw new Refusal(met.failure.status, met.failure.code, met.failure.details);
  }
}

export async function answerRequest(
  service: Service,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  // The path isn't passed as a relative address, because "//" alone would then be read as a host.
  const url = new URL(`http://localhost${request.url}`);
  const ofApi = url.pathname.startsWith(`${API_PATH}/`);
  const path = ofApi ? url.pathname.slice(API_PATH.length) : url.pathname;
  const line = `${request.method} ${path}`;
  const seen: SeenRequest = { method: request.method ?? "", path, query: url.search.slice(1), status: 0 };
  const route = findRoute(ofApi ? ROUTES : BESIDE_API, line);
  const met = ofApi ? meetInterference(service, [line, route?.operation.route]) : undefined;
  try {
    if (ofApi) {
      service.seen.push(seen);
      service.seen.splice(0, service.seen.length - SEEN_LIMIT);
      if (met && !met.afterActing) {
        await interfere(service, response, met);
      }
      if (line === "GET /sync/stream") {
        const { id } = authenticate(service, request.headers.authorization);
        seen.status = 200;
        service.streams.open(id, response);
        return;
      }
    }
    if (!route) {
      return refuse(404, "NOT_FOUND");
    }
    const answer = await run(service, route, request, url, line);
    if (met?.afterActing) {
      await interfere(service, response, met);
    }
    send(response, seen, 200, answer);
  } catch (error) {
    if (response.destroyed) {
      return;
    }
    if (error instanceof Refusal) {
      const { status, code, message, details } = error;
      send(response, seen, status, { code, message, ...(details && { details }) });
      return;
    }
    // An error of the service itself, usually an answer that doesn't fit its schema.
    const reason = error instanceof z.ZodError ? z.prettifyError(error) : error;
    console.error(`${line} failed:`, reason);
    send(response, seen, 500, { code: "INTERNAL_ERROR", message: `The local service failed: ${reason}` });
  }
}
