// @vitest-environment jsdom

import { buildTeamRoutineHref } from "@shared/links/personal-items";
import { render, screen } from "@testing-library/react";
import { MemoryRouter, Route, Routes, useLocation } from "react-router";
import { expect, it } from "vitest";
import { RoutineDetailRedirect } from "./links";

const Where = () => {
  const { pathname, search } = useLocation();
  return <output>{pathname + search}</output>;
};

it("leads from the address of one routine to the list that opens it", () => {
  render(
    <MemoryRouter initialEntries={["/home/routines/r1"]}>
      <Routes>
        <Route path="/home/routines/:routineId" element={<RoutineDetailRedirect />} />
        <Route path="*" element={<Where />} />
      </Routes>
    </MemoryRouter>,
  );
  expect(screen.getByRole("status").textContent).toBe("/home/habits?tab=routines&routine=r1");
  expect(buildTeamRoutineHref("t1", "r1")).toBe("/home/teams/t1?tab=work&section=routines&routine=r1");
});
