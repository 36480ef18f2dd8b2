import { createServer, type Server } from "node:http";
import { extractCode } from "@shared/errors/read-error";
import { API_PATH } from "./addresses";
import { answerRequest } from "./answer";
import { endCallsOfEarlierRun, markLeft } from "./domains/call-seats";
import { peopleOf } from "./domains/team-people";
import { removeTemporaryFiles } from "./files";
import { startMinuteTimer } from "./minute-timer";
import { sowSeeds } from "./seeds";
import { Service, type ServiceOptions } from "./state";

const listen = (server: Server, port: number, host: string) =>
  new Promise<number>((resolve, reject) => {
    server.once("error", reject).listen(port, host, () => {
      const address = server.address();
      resolve(typeof address === "object" && address ? address.port : port);
    });
  });

/** Listens on both addresses of "localhost", because programs differ in which one they use. */
async function listenOnLoopback(makeServer: () => Server, port: number): Promise<{ port: number; servers: Server[] }> {
  const first = makeServer();
  const taken = await listen(first, port, "127.0.0.1");
  const second = makeServer();
  try {
    await listen(second, taken, "::1");
    return { port: taken, servers: [first, second] };
  } catch (error) {
    if (extractCode(error) !== "EADDRINUSE") {
      return { port: taken, servers: [first] };
    }
    first.close();
    if (port !== 0) {
      throw error;
    }
    return listenOnLoopback(makeServer, 0);
  }
}

export interface RunningService {
  service: Service;
  port: number;
  apiBaseUrl: string;
  /** Also saves changes that haven't been saved yet. */
  stop(): void;
}

interface StartOptions extends ServiceOptions {
  /** 0, the default, stands for any free port. */
  port?: number;
  /** "empty" creates the users and their team, but no content. */
  seed?: "full" | "empty";
}

export async function startService({
  port: wanted = 0,
  seed = "full",
  ...options
}: StartOptions = {}): Promise<RunningService> {
  const service = new Service(options, { peopleOf, markLeft });
  sowSeeds(service, seed);
  endCallsOfEarlierRun(service);
  const makeServer = () =>
    createServer((request, response) => {
      if (!service.media.answerValidation(request, response)) {
        void answerRequest(service, request, response);
      }
    }).on("upgrade", (request, stream, head) => void service.media.upgrade(request, stream, head));
  const { port, servers } = await listenOnLoopback(makeServer, wanted);
  const stopMinuteTimer = startMinuteTimer(service);
  return {
    service,
    port,
    apiBaseUrl: `http://localhost:${port}${API_PATH}`,
    stop() {
      stopMinuteTimer();
      service.media.stop();
      for (const server of servers) {
        server.close();
        server.closeAllConnections();
      }
      service.store.save();
      removeTemporaryFiles(service);
    },
  };
}
