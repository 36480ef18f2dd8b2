import { expect, it } from "vitest";
import { parseGithubItemUrl } from "./github";

const REPO = "https://github.com/acme/web.app";

it.each([
  [` ${REPO}/pull/12/files?w=1#diff `, { repoFullName: "acme/web.app", number: 12, kind: "pull_request" }],
  [`${REPO}/issues/7`, { repoFullName: "acme/web.app", number: 7, kind: "issue" }],
  [`${REPO}/issues/0`, null],
  [`${REPO}/issues/9007199254740992`, null],
  [`${REPO}/issues/7x`, null],
  [`${REPO}/issues`, null],
  ["https://github.com.example.org/acme/web/issues/7", null],
])("reads the GitHub issue or pull request from %s", (address, item) =>
  expect(parseGithubItemUrl(address)).toEqual(item),
);
