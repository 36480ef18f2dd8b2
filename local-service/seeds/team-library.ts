import { tasks } from "../domains/task-records";
import { addDriveFile, addTeamFile } from "../domains/team-files";
import { teamNotes } from "../domains/team-notes";
import { messages } from "../domains/team-records";
import { keepFile } from "../files";
import { idAt } from "../ids";
import { listDriveFiles } from "../outside/drive-content";
import type { Service } from "../state";
import { BLANK_PAGE } from "./blank-page";
import { pastDay } from "./days";
import { drawStripes } from "./drawn-picture";
import { mentionOf } from "./notes";
import { AIKO, findPerson, findTeamNamed, JONAS, MAJA, PRIYA, SPRING_LAUNCH } from "./people";

const NOTES = [
  {
    by: JONAS,
    title: "Dock suppliers",
    day: -12,
    bodyHtml:
      "<p>Three quotes so far, delivery included:</p><ul><li>Nordsteel: 14 days, powder-coated</li><li>Baltic Racks: cheapest, but eight weeks</li><li>Velodock: rents them out, too</li></ul>",
  },
  {
    by: PRIYA,
    title: "What the neighbours asked",
    day: -5,
    bodyHtml: "<p>Mostly about noise and parking. The bakery would like to sell coffee at the kiosk.</p>",
  },
  {
    by: MAJA,
    title: "Opening weekend, hour by hour",
    day: -2,
    pinned: true,
    bodyHtml:
      "<h2>Saturday</h2><ol><li>8:00 Docks and signs</li><li>9:30 Helpers arrive</li><li>10:00 Opening at the Fish Market</li></ol><h2>Sunday</h2><p>Family ride at 11:00, then we pack up together.</p>",
  },
  {
    by: MAJA,
    title: "Speech for the opening",
    day: -1,
    visibility: "private",
    bodyHtml: "<p>Thank the harbour office first, then everybody who carried a dock. Three minutes, no more.</p>",
  },
  {
    by: MAJA,
    title: "Helpers’ pay",
    day: -3,
    visibility: "restricted",
    sharedWith: [PRIYA],
    bodyHtml: "<p>{priya} pays the weekend helpers from the till and keeps the receipts.</p>",
  },
];

const FILES = [
  {
    by: JONAS,
    name: "dock-locations.csv",
    day: -11,
    content: "Dock,Places,Permit\nFish Market,12,open\nFerry landing,8,approved\nTown hall,10,approved\n",
  },
  {
    by: MAJA,
    name: "rental-terms.md",
    day: -6,
    content: "# Rental terms\n\nA bike is rented by the hour or by the day. Helmets are free of charge.\n",
  },
  {
    by: PRIYA,
    name: "opening-route.txt",
    day: -1,
    content: "Fish Market, along the quay to the ferry landing, back by the town hall. 6.5 km, no hills.\n",
  },
  { by: PRIYA, name: "dock-signs-harbour-blue.png", day: -5, content: drawStripes(640, 400) },
  { by: JONAS, name: "opening-permit.pdf", day: -8, content: BLANK_PAGE },
];

export function seedTeamLibrary(service: Service): void {
  const team = findTeamNamed(service, SPRING_LAUNCH).id;
  const idOf = (email: string) => findPerson(service, email).id;
  const mention = mentionOf(findPerson(service, PRIYA));
  for (const { by, day, sharedWith = [], bodyHtml, ...note } of NOTES) {
    const createdAt = pastDay(day, "15:10");
    const defaults = { pinned: false, position: 0, visibility: "public", createdAt, updatedAt: createdAt };
    const sharing = { sharedWithUserIds: sharedWith.map(idOf), bodyHtml: bodyHtml.replace("{priya}", mention) };
    teamNotes.insert(service, { owner: idOf(by), team }, { ...defaults, ...note, ...sharing });
  }
  for (const { by, name, content, day } of FILES) {
    addTeamFile(service, { owner: idOf(by), team }, keepFile(service, name, content, pastDay(day, "13:45")));
  }
  // A file from Maja's connected drive.
  for (const file of listDriveFiles("google_drive", { q: "budget", pageSize: 1 }).files) {
    const link = { ...file, kind: "google_drive" } as const;
    addDriveFile(service, { owner: idOf(MAJA), team }, link, idAt(pastDay(-4, "10:20")));
  }
  attachFiles(service, team);
}

/** Attaches a file to a task, and one to a message in "launch-plan". */
function attachFiles(service: Service, team: string): void {
  const lease = tasks
    .all(service)
    .find((row) => row.team === team && row.record.title === "Sign the lease for the quay kiosk");
  if (lease) {
    const { updatedAt } = lease.record;
    const file = keepFile(service, "quay-kiosk-lease-signed.pdf", BLANK_PAGE, updatedAt);
    tasks.change(service, lease, { attachments: [file], updatedAt });
  }
  const parts = messages.all(service).find((row) => row.team === team && row.owner === findPerson(service, AIKO).id);
  if (parts) {
    const file = keepFile(service, "cargo-parts-packing-list.pdf", BLANK_PAGE, parts.record.createdAt);
    messages.change(service, parts, { attachments: [file] });
  }
}
