import { fstatSync } from "node:fs";
import { parseArgs } from "node:util";
import { accounts } from "./accounts";
import { startService } from "./server";

/** Ends the service with the program that started it, unless it was started in a terminal or without any input. */
function onParentGone(end: () => void): void {
  process.on("disconnect", end);
  const input = fstatSync(0, { throwIfNoEntry: false });
  if (input?.isFIFO() || input?.isSocket()) {
    process.stdin.on("close", end).resume();
  }
}

async function main(): Promise<void> {
  const { values } = parseArgs({
    options: {
      port: { type: "string", default: "0" },
      data: { type: "string" },
      seed: { type: "string", default: "full" },
      "access-seconds": { type: "string", default: "900" },
    },
  });
  const { service, port, apiBaseUrl, stop } = await startService({
    port: Number(values.port),
    file: values.data ?? null,
    seed: values.seed === "empty" ? "empty" : "full",
    accessSeconds: Number(values["access-seconds"]),
  });

  const end = () => {
    stop();
    process.exit(0);
  };
  process.on("SIGTERM", end).on("SIGINT", end).on("SIGHUP", end);
  onParentGone(end);

  const users = accounts.all(service).flatMap(({ record: { email, username, toldPassword, totpSecret } }) => {
    return toldPassword ? [{ email, username, password: toldPassword, ...(totpSecret && { totpSecret }) }] : [];
  });
  console.log(JSON.stringify({ port, apiBaseUrl, user: users[0], others: users.slice(1) }));
}

main().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error);
  process.exit(1);
});
