import { githubConnectApi, githubIntegrationApi } from "@shared/api/github-integration";
import { id } from "@shared/common/fields";
import { TASK_GITHUB_LINK_MAX } from "@shared/common/limits";
import { githubConnectionStatusSchema, parseGithubItemUrl } from "@shared/integrations/github";
import { outsideAccounts } from "../outside/accounts";
import { GITHUB_ACCOUNT, ITEMS, linkTo, REPOS } from "../outside/github-content";
import { withLink } from "../outside/links";
import { Records } from "../records";
import { refuse } from "../refusal";
import { type Caller, serve } from "../routes";
import { mayChangeTask, tasks, unlinkFromTask } from "./task-records";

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

const requireAccount = (call: Caller) => githubAccount.current(call) ?? refuse(409, "GITHUB_NOT_CONNECTED");

const holds = (text: string, q = "") => text.toLowerCase().includes(q.toLowerCase());

export const githubRoutes = [
  ...serve(githubIntegrationApi, {
    getStatus: (call) => githubAccount.current(call) ?? { connected: false },
    disconnect(call) {
      const answer = githubAccount.disconnect(call);
      const linked = tasks
        .all(call.service)
        .filter((row) => row.team === call.team?.id && row.record.githubLinks.length > 0);
      tasks.changeMany(call.service, linked, { githubLinks: [] });
      return answer;
    },
    listRepos: ({ query }) => ({ repos: REPOS.filter(({ fullName }) => holds(fullName, query.q)), nextCursor: null }),
    searchItems(call) {
      requireAccount(call);
      const { repo, kind, q, state, cursor, pageSize } = call.query;
      const isOpen = (item: (typeof ITEMS)[number]) => item.state === "open" || item.state === "draft";
      const items = ITEMS.filter(
        (item) =>
          (!repo || item.repoFullName === repo) &&
          (!kind || item.kind === kind) &&
          (state === "all" || isOpen(item) === (state === "open")) &&
          holds(`${item.title} #${item.number}`, q),
      );
      const start = Number(cursor ?? 0);
      const end = start + pageSize;
      return { items: items.slice(start, end), nextCursor: end < items.length ? String(end) : null };
    },
    linkToTask(call) {
      const { service, body } = call;
      const row = tasks.reach(call, mayChangeTask);
      requireAccount(call);
      const wanted = "url" in body ? (parseGithubItemUrl(body.url) ?? refuse(400, "GITHUB_URL_INVALID")) : body;
      if (!REPOS.some(({ fullName }) => fullName === wanted.repoFullName)) {
        refuse(403, "GITHUB_REPO_NOT_ACCESSIBLE");
      }
      const item = ITEMS.find(
        ({ repoFullName, number }) => repoFullName === wanted.repoFullName && number === wanted.number,
      );
      const link = linkTo(item ?? refuse(404, "GITHUB_ITEM_NOT_FOUND"));
      const githubLinks = withLink(row.record.githubLinks, link, ({ url }) => url, {
        duplicate: "GITHUB_LINK_DUPLICATE",
        limit: "GITHUB_LINK_LIMIT_REACHED",
        max: TASK_GITHUB_LINK_MAX,
      });
      return tasks.change(service, row, { githubLinks });
    },
    unlinkFromTask: unlinkFromTask("githubLinks", "GITHUB_LINK_NOT_FOUND"),
  }),
  ...serve(githubConnectApi, {
    connect(call) {
      const { authUrl: installUrl, state } = githubAccount.connect(call);
      return { installUrl, state };
    },
    complete: githubAccount.complete,
  }),
];
