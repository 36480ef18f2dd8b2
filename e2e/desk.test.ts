import { expect, it } from "vitest";
import { type Client, openDesk } from "./client";

const look = ({ page }: Client) =>
  page.evaluate(async () => ({
    username: (await window.auth.getSession()).user?.username,
    setupFlag: localStorage.getItem("tarnivex:setup.completed:anybody"),
  }));

it("runs two people's clients side by side, and only a first run has its setup before it", async () => {
  const desk = await openDesk();
  const [maja, priya] = await Promise.all([desk.startSignedIn(), desk.startAs("priya", { firstRun: true })]);
  expect(await look(maja)).toEqual({ username: "maja", setupFlag: "1" });
  expect(await look(priya)).toEqual({ username: "priya", setupFlag: null });
});
