import { messageResponseSchema } from "../common/message";
import {
  githubCompleteRequestSchema,
  githubConnectionStatusSchema,
  githubConnectRequestSchema,
  githubConnectResponseSchema,
  githubRepoListQuerySchema,
  githubReposResponseSchema,
} from "../integrations/github";
import {
  createGithubLinkRequestSchema,
  githubItemSearchQuerySchema,
  githubItemsResponseSchema,
} from "../productivity/task-links";
import { taskSchema } from "../productivity/tasks";
import { connecting } from "./connecting";
import { domain, op } from "./operation";

export const githubIntegrationApi = domain("githubIntegration", {
  getStatus: op("GET /teams/:teamId/integrations/github/status", { answer: githubConnectionStatusSchema }),
  disconnect: op("DELETE /teams/:teamId/integrations/github/disconnect", { answer: messageResponseSchema }),
  listRepos: op("GET /teams/:teamId/integrations/github/repos", {
    query: githubRepoListQuerySchema,
    answer: githubReposResponseSchema,
  }),
  searchItems: op("GET /teams/:teamId/integrations/github/items", {
    query: githubItemSearchQuerySchema,
    answer: githubItemsResponseSchema,
  }),
  linkToTask: op("POST /teams/:teamId/tasks/:taskId/github-links", {
    body: createGithubLinkRequestSchema,
    answer: taskSchema,
    checked: true,
    once: true,
  }),
  unlinkFromTask: op("DELETE /teams/:teamId/tasks/:taskId/github-links/:linkId", {
    answer: taskSchema,
    gone: "GITHUB_LINK_NOT_FOUND",
  }),
});

export const githubConnectApi = domain(
  "githubConnect",
  connecting("/teams/:teamId/integrations/github", {
    connectRequest: githubConnectRequestSchema,
    connectResponse: githubConnectResponseSchema,
    completeRequest: githubCompleteRequestSchema,
    connection: githubConnectionStatusSchema,
  }),
);
