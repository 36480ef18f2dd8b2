// @vitest-environment jsdom
import { fireEvent, render, screen } from "@testing-library/react";
import { HashRouter, useLocation } from "react-router";
import { expect, it, vi } from "vitest";
import { PageLink } from "./open-page";

const drawn = vi.fn();
const prevented = vi.fn((event) => event.preventDefault());

function Links() {
  drawn();
  return (
    <>
      <PageLink to="/home/tasks?view=board">Tasks</PageLink>
      <PageLink to="/home/notes" onClick={prevented}>
        Notes
      </PageLink>
    </>
  );
}

function ShownAddress() {
  const { pathname, search } = useLocation();
  return <output>{pathname + search}</output>;
}

it("opens its page once and isn't redrawn, unless the click is prevented or meant for the system", () => {
  window.location.hash = "#/home";
  render(
    <HashRouter useTransitions={false}>
      <Links />
      <ShownAddress />
    </HashRouter>,
  );
  const address = screen.getByRole("status");
  const tasks = screen.getByRole("link", { name: "Tasks" });
  const entries = window.history.length;

  fireEvent.click(screen.getByRole("link", { name: "Notes" }));
  fireEvent.click(tasks, { ctrlKey: true });
  expect(prevented).toHaveBeenCalledOnce();
  expect(address.textContent).toBe("/home");

  fireEvent.click(tasks);
  fireEvent.click(tasks);
  expect(address.textContent).toBe("/home/tasks?view=board");
  expect(window.history.length).toBe(entries + 1);
  expect(drawn).toHaveBeenCalledOnce();
});
