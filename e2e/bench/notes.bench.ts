/*
 * Times keys and wheel turns on the notes page, with 1,000 notes in its list and a note of 100,000
 * characters open, then counts the requests that slow typing causes. One page serves all steps:
 * the search has to end empty before the list is scrolled, and the focus has to move into the long
 * note before its keys are timed.
 */
import { it } from "vitest";
import { openDesk } from "../client";
import { countRequests, noteBody, openNote, showNotes, typeAtEnd } from "../note-steps";
import { printTable } from "./figures";
import { measureSteps, printWorks } from "./main-thread";

const ROUNDS = 40;
const PARAGRAPH = `<p>${"The harbour opens at six, and the <strong>bikes</strong> are out by seven. ".repeat(4)}</p>`;
const TEXT_LENGTH = PARAGRAPH.replace(/<[^>]*>/g, "").length;

it("works among 1,000 notes, and in a long one", async () => {
  const desk = await openDesk();
  const note = { lifeContext: "personal", pinned: false, position: 0 };
  const place = { collection: "notes", email: desk.user.email };
  // A paragraph has 307 characters with its tags, so 5,000 / 307 rounds to 16 paragraphs, or 4,912
  // characters.
  const bodyHtml = PARAGRAPH.repeat(Math.round(5000 / PARAGRAPH.length));
  await desk.service.addMany({ ...place, count: 1000, record: { ...note, title: "Note {n}", bodyHtml } });
  // Here only the 232 characters of text count, and 432 paragraphs make 100,224, just over the
  // 100,000 in the step's name.
  const long = PARAGRAPH.repeat(Math.ceil(100_000 / TEXT_LENGTH));
  await desk.service.add({ ...place, record: { ...note, title: "Long", pinned: true, bodyHtml: long } });
  const { page } = await desk.startSignedIn();
  await showNotes(page);
  await openNote(page, "Long");

  const works = await measureSteps(page, async (measure) => {
    await page.getByLabel("Search notes").focus();
    // Each of these keys changes which notes are listed.
    const keys = ["1", "2", "x", "Backspace", "Backspace", "Backspace"];
    // The field goes through 1, 12, 12x, 12, 1 and empty, seven times. Whole rounds leave it
    // empty, so the wheel then turns over the unfiltered list.
    for (let round = 0; round < 7 * keys.length; round += 1) {
      const act = () => page.keyboard.press(keys[round % keys.length] ?? "");
      await measure("a key in the search", { act, shows: ".notes-list__groups", restMs: 100 });
    }
    await page.locator(".notes-list__groups").hover();
    for (let round = 0; round < ROUNDS; round += 1) {
      await measure("a turn of the wheel", {
        act: () => page.mouse.wheel(0, 600),
        shows: ".notes-list__groups",
        restMs: 100,
      });
    }
    await typeAtEnd(page, " ");
    for (let round = 0; round < ROUNDS; round += 1) {
      await measure("a key in 100,000 characters", {
        act: () => page.keyboard.press("a"),
        shows: ".rich-text > :last-child",
      });
    }
  });
  printWorks("Notes (aim: under 50 ms)", works);

  const [reads, saves] = [await countRequests(desk, "GET"), await countRequests(desk, "PATCH")];
  for (let round = 0; round < 10; round += 1) {
    await noteBody(page).press("b");
    await page.waitForTimeout(1200);
  }
  printTable("Notes, requests", {
    "while typing with pauses": {
      saves: (await countRequests(desk, "PATCH")) - saves,
      "reads of the list": (await countRequests(desk, "GET")) - reads,
    },
  });
});
