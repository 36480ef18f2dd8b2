import { expect, it } from "vitest";
import { parseFigmaSourceUrl, parseFigmaUrl, readNodeId } from "./figma-urls";

const KEY = "a1B2c3D4e5";

it.each([
  [`  https://www.figma.com/design/${KEY}/Home-page?m=dev&node-id=12-34&t=x#5  `, `design/${KEY}?node-id=12-34`],
  [`HTTPS://FIGMA.com/board/${KEY}`, `board/${KEY}`],
  [`https://figma.com/design/${KEY}/branch/Zz9Yy8Xx7/Home-page`, "design/Zz9Yy8Xx7"],
  [`https://figma.com/design/${KEY}/branch`, `design/${KEY}`],
])("reads the address of the Figma file %s", (address, canonical) => {
  expect(parseFigmaUrl(address)?.url).toBe(`https://www.figma.com/${canonical}`);
});

it.each([
  "",
  `http://www.figma.com/design/${KEY}`,
  `https://www.figma.com:443/design/${KEY}`,
  `https://me@www.figma.com/design/${KEY}`,
  `https://www.figma.com.example.org/design/${KEY}`,
  `https://www.figma.com/Design/${KEY}`,
  `https://www.figma.com/design/${KEY}/a b`,
  `https://www.figma.com/design/${KEY}/a\\b`,
  "https://www.figma.com/design/abcd",
  "https://www.figma.com/design",
  `https://www.figma.com/design/${KEY}?node-id=`,
  `https://www.figma.com/design/${KEY}/`.padEnd(501, "x"),
])("refuses %j as the address of a Figma file", (address) => expect(parseFigmaUrl(address)).toBeNull());

it.each([
  [undefined, null],
  ["t=1&node-id", null],
  ["node-id=12:34", "12-34"],
  ["node-id=12%3A34&node-id=x", "12-34"],
  ["node-id=1:2;3:4", "1-2;3-4"],
  ["node-id=1-2+", false],
  ["node-id=I1-2", false],
  ["node-id=%E0%A4%A", false],
])("reads the Figma frame from the query %s", (query, nodeId) => expect(readNodeId(query)).toBe(nodeId));

it.each([
  ["https://www.figma.com/files/team/123/Design?x=1", { kind: "team", id: "123" }],
  ["https://www.figma.com/files/999/team/123", { kind: "team", id: "123" }],
  ["https://figma.com/files/project/456/Web", { kind: "project", id: "456" }],
  ["https://figma.com/files/team/123/project/456", { kind: "project", id: "456" }],
  ["https://figma.com/files/team/123/project", { kind: "team", id: "123" }],
  ["https://figma.com/files/team/12a", null],
  [`https://figma.com/files/team/${"1".repeat(33)}`, null],
  [`https://figma.com/design/${KEY}`, null],
  ["https://example.org/files/team/123", null],
])("reads the Figma team or project from %s", (address, source) =>
  expect(parseFigmaSourceUrl(address)).toEqual(source),
);
