import { z } from "zod";
import { Records } from "./records";
import { seedPeople } from "./seeds/people";
import { seedTasks } from "./seeds/tasks";
import type { Service } from "./state";

/** What the demonstration user finds, one line a domain. A data file gets each once, also those added later. */
const CONTENT: Readonly<Record<string, (service: Service) => void>> = {
  tasks: seedTasks,
};

const sown = new Records("seeds", z.object({ id: z.string() }), { missing: "NOT_FOUND" });

export function sowSeeds(service: Service, extent: "full" | "empty"): void {
  const sow = (id: string, seed: (service: Service) => void) => {
    if (!sown.find(service, id)) {
      seed(service);
      sown.insert(service, { owner: "", team: null }, { id });
    }
  };
  sow("people", seedPeople);
  for (const [id, seed] of Object.entries(CONTENT)) {
    sow(id, extent === "full" ? seed : () => {});
  }
}
