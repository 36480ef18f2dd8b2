import { parseGithubItemUrl } from "@shared/integrations/github";
import { parseMeetingUrl } from "@shared/integrations/meetings";
import type { CreateFigmaLinkRequest, CreateGithubLinkRequest } from "@shared/productivity/task-links";
import type { Task } from "@shared/productivity/tasks";
import { hasFigmaLink } from "../../integrations/figma/links";
import { formatGithubRef } from "../../integrations/github/display";

/** Whether a task has what a request wants to link. */
export const isLinked = {
  figma: ({ figmaLinks }: Task, request: CreateFigmaLinkRequest): boolean => hasFigmaLink(figmaLinks, request),
  github({ githubLinks }: Task, request: CreateGithubLinkRequest): boolean {
    const item = "url" in request ? parseGithubItemUrl(request.url) : request;
    return item !== null && githubLinks.map(formatGithubRef).includes(formatGithubRef(item));
  },
  meeting({ meetingLinks }: Task, url: string): boolean {
    const wanted = parseMeetingUrl(url)?.url;
    return meetingLinks.some(({ joinUrl }) => parseMeetingUrl(joinUrl)?.url === wanted);
  },
};
