// @vitest-environment jsdom
import { act, renderHook } from "@testing-library/react";
import { expect, it } from "vitest";
import { setScopedStorageUserId } from "../../data/scoped-storage";
import { externalCalendarWebUrl, OUTLOOK_PERSONAL_CALENDAR_WEB_URL, OUTLOOK_WORK_CALENDAR_WEB_URL } from "./providers";
import { readCalendarSourcePref, setCalendarSourcePref, useCalendarSourcePref } from "./source";

it("remembers the source for each user, and shows a change at once", () => {
  setScopedStorageUserId("maja");
  localStorage.setItem("tarnivex:calendar-source:user:maja", "yahoo");
  const { result } = renderHook(useCalendarSourcePref);
  expect(result.current).toBe("tarnivex");
  act(() => setCalendarSourcePref("outlook"));
  expect(result.current).toBe("outlook");
  setScopedStorageUserId("jonas");
  expect(readCalendarSourcePref()).toBe("tarnivex");
});

it.each([
  ["maja@Hotmail.COM ", OUTLOOK_PERSONAL_CALENDAR_WEB_URL],
  ["maja@harbourcycles.com", OUTLOOK_WORK_CALENDAR_WEB_URL],
  ["outlook.com", OUTLOOK_WORK_CALENDAR_WEB_URL],
  [null, OUTLOOK_WORK_CALENDAR_WEB_URL],
])("the Outlook account %s opens %s", (email, url) => expect(externalCalendarWebUrl("outlook", email)).toBe(url));
