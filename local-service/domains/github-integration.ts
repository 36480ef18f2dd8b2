import { githubConnectApi, githubIntegrationApi } from "@shared/api/github-integration";
import { id } from "@shared/common/fields";
import { TASK_GITHUB_LINK_MAX } from "@shared/common/limits";
import { githubConnectionStatusSchema, parseGithubItemUrl } from "@shared/integrations/github";
import { mayChange } from "../access";
import { newId } from "../ids";
import { without } from "../listing";
import { outsideAccounts } from "../outside/accounts";
import { GITHUB_ACCOUNT, ITEMS, REPOS } from "../outside/github-content";
import { withLink } from "../outside/links";
import { Records } from "../records";
import { refuse } from "../refusal";
import { serve } from "../routes";
import { tasks } from "./task-records";

const accounts = new Records("github-accounts", githubConnectionStatusSchema.extend({ id }), {
  missing: "GITHUB_NOT_CONNECTED",
});

export const githubAccount = outsideAccounts("github", accounts, () => ({
  connected: true,
  accountLogin: GITHUB_ACCOUNT,
  accountType: "Organization",
  repoSelection: "all",
  suspended: false,
}));

const holds = (text: string, q = "") => text.toLowerCase().includes(q.toLowerCase());

export const githubRoutes = [
  ...serve(githubIntegrationApi, {
    getStatus: (call) => githubAccount.current(call) ?? { connected: false },
    disconnect: githubAccount.disconnect,
    listRepos: ({ query }) => ({ repos: REPOS.filter(({ fullName }) => holds(fullName, query.q)), nextCursor: null }),
    searchItems({ query: { repo, kind, q, state } }) {
      const isOpen = (item: (typeof ITEMS)[number]) => item.state === "open" || item.state === "draft";
      const items = ITEMS.filter(
        (item) =>
          (!repo || item.repoFullName === repo) &&
          (!kind || item.kind === kind) &&
          (state === "all" || isOpen(item) === (state === "open")) &&
          holds(`${item.title} #${item.number}`, q),
      );
      return { items, nextCursor: null };
    },
    linkToTask(call) {
      const { service, body } = call;
      const row = tasks.reach(call, mayChange);
      const wanted = "url" in body ? (parseGithubItemUrl(body.url) ?? refuse(400, "GITHUB_URL_INVALID")) : body;
      const item = ITEMS.find(
        ({ repoFullName, number }) => repoFullName === wanted.repoFullName && number === wanted.number,
      );
      const found = item ?? refuse(404, "GITHUB_ITEM_NOT_FOUND");
      const link = { id: newId(), ...found, checks: null, updatedAt: new Date().toISOString() };
      const githubLinks = withLink(row.record.githubLinks, link, ({ url }) => url, {
        duplicate: "GITHUB_LINK_DUPLICATE",
        limit: "GITHUB_LINK_LIMIT_REACHED",
        max: TASK_GITHUB_LINK_MAX,
      });
      return tasks.change(service, row, { githubLinks });
    },
    unlinkFromTask(call) {
      const row = tasks.reach(call, mayChange);
      const githubLinks = without(row.record.githubLinks, call.path.linkId, "GITHUB_LINK_NOT_FOUND");
      return tasks.change(call.service, row, { githubLinks });
    },
  }),
  ...serve(githubConnectApi, {
    connect(call) {
      const { authUrl: installUrl, state } = githubAccount.connect(call);
      return { installUrl, state };
    },
    complete: githubAccount.complete,
  }),
];
