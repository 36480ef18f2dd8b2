/*
 * Fills the service with the demonstration, part by part, and records the name of each part that
 * has been sown. The order of the parts matters, because seeds look up people and teams that must
 * exist by then. Calling sowSeeds again passes over the recorded parts and adds only the others.
 */
import { z } from "zod";
import { Records } from "./records";
import { seedArchive } from "./seeds/archive";
import { seedAutomations } from "./seeds/automations";
import { seedCompany } from "./seeds/company";
import { seedCompanyWork } from "./seeds/company-work";
import { seedConversations } from "./seeds/conversations";
import { seedDesignFiles } from "./seeds/design-files";
import { seedGrowth } from "./seeds/growth";
import { seedHistory } from "./seeds/history";
import { seedInbox } from "./seeds/inbox";
import { seedIntegrations } from "./seeds/integrations";
import { seedNotebook } from "./seeds/notebook";
import { seedNotes } from "./seeds/notes";
import { seedNotices } from "./seeds/notices";
import { seedPeople } from "./seeds/people";
import { seedProjectPlans } from "./seeds/project-plans";
import { seedProjects, seedRecurringTasks } from "./seeds/projects";
import { seedRepeatedWork } from "./seeds/repeated-work";
import { seedSecondFactor } from "./seeds/second-factor";
import { seedSettings } from "./seeds/settings";
import { seedSupport } from "./seeds/support";
import { seedTaskLinks } from "./seeds/task-links";
import { seedTasks } from "./seeds/tasks";
import { seedTeamLibrary } from "./seeds/team-library";
import { seedTeamLife } from "./seeds/team-life";
import { seedTeams } from "./seeds/teams";
import { seedVoice } from "./seeds/voice";
import { seedWorkTools } from "./seeds/work-tools";
import type { Service } from "./state";

/** The parts of the demonstration. An existing data file also gets the parts that were added later, each only once. */
const CONTENT: Readonly<Record<string, (service: Service) => void>> = {
  teams: seedTeams,
  tasks: seedTasks,
  growth: seedGrowth,
  projects: seedProjects,
  recurringTasks: seedRecurringTasks,
  notebook: seedNotebook,
  notes: seedNotes,
  archive: seedArchive,
  inbox: seedInbox,
  support: seedSupport,
  settings: seedSettings,
  teamLibrary: seedTeamLibrary,
  companyWork: seedCompanyWork,
  company: seedCompany,
  designFiles: seedDesignFiles,
  integrations: seedIntegrations,
  taskLinks: seedTaskLinks,
  projectPlans: seedProjectPlans,
  repeatedWork: seedRepeatedWork,
  teamLife: seedTeamLife,
  conversations: seedConversations,
  voice: seedVoice,
  history: seedHistory,
  automations: seedAutomations,
  notices: seedNotices,
};

/**
 * The id is the name of a part. If a key in CONTENT is renamed, existing data doesn't know the new
 * name and gets the part a second time.
 */
const sown = new Records("seeds", z.object({ id: z.string() }), { missing: "NOT_FOUND" });

export function sowSeeds(service: Service, extent: "full" | "empty"): void {
  const sow = (id: string, seed: (service: Service) => void) => {
    // The part is recorded after its seed has run. If the seed throws, the part stays unrecorded
    // and is tried again on the next call.
    if (!sown.find(service, id)) {
      seed(service);
      sown.insert(service, { owner: "", team: null }, { id });
    }
  };
  // These three parts are sown for both extents, so an "empty" service has them too.
  sow("people", seedPeople);
  sow("secondFactor", seedSecondFactor);
  sow("workTools", seedWorkTools);
  // Object.entries returns these keys in the order in which they are written, so CONTENT also sets
  // the order of sowing. For "empty", each part is recorded without adding anything, so a later
  // call with "full" doesn't fill it in.
  for (const [id, seed] of Object.entries(CONTENT)) {
    sow(id, extent === "full" ? seed : () => {});
  }
}
