import { addTeamFile, teamFiles } from "../domains/team-files";
import { teamNotes } from "../domains/team-notes";
import { keepFile } from "../files";
import type { Service } from "../state";
import { pastDay } from "./days";
import { findPerson, findTeamNamed, JONAS, MAJA, PRIYA, SPRING_LAUNCH } from "./people";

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
];

export function seedTeamLibrary(service: Service): void {
  const team = findTeamNamed(service, SPRING_LAUNCH).id;
  for (const { by, day, ...note } of NOTES) {
    const createdAt = pastDay(day, "15:10");
    teamNotes.insert(
      service,
      { owner: findPerson(service, by).id, team },
      { pinned: false, position: 0, visibility: "public", ...note, createdAt, updatedAt: createdAt },
    );
  }
  for (const { by, name, content, day } of FILES) {
    const file = addTeamFile(service, { owner: findPerson(service, by).id, team }, keepFile(service, name, content));
    teamFiles.changeById(service, file.id, { createdAt: pastDay(day, "13:45") });
  }
}
