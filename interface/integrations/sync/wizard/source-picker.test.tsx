// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it } from "vitest";
import { installBridge } from "../../../testing/bridge";
import { pressWhenShown } from "../../../testing/steps";
import { useSourceList } from "../source-list";
import { notion } from "../tools/notion";
import { SourcePicker } from "./source-picker";

afterEach(cleanup);

const database = (name: string) => ({ dataSourceId: name, databaseId: null, name, bound: false });

function NotionPicker() {
  const list = useSourceList({
    tool: notion,
    teamId: null,
    read: (cursor) => notion.requests.listSources(null, cursor ? { cursor } : {}),
    failure: "",
  });
  return <SourcePicker tool={notion} list={list} selectedId={undefined} onSelect={() => {}} />;
}

it("keeps the search field and its text when a short list has been loaded to its end", async () => {
  installBridge({
    notion: {
      listDatabases: async (_teamId, cursor) =>
        cursor
          ? { databases: [database("Orders"), database("Repairs")], nextCursor: null }
          : { databases: [database("Bikes"), database("Orders")], nextCursor: "2" },
    },
  });
  render(<NotionPicker />);
  await screen.findByText("Bikes");
  const search = (value: string) => fireEvent.change(screen.getByRole("searchbox"), { target: { value } });
  search("nothing");
  await pressWhenShown("Load more");
  await expect.poll(() => screen.queryByRole("button", { name: "Load more" })).toBeNull();
  search("");
  expect(screen.getAllByRole("listitem").map((row) => row.textContent)).toEqual(["Bikes", "Orders", "Repairs"]);
});
