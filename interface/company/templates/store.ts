import type { Template } from "@shared/productivity/templates";
import { listTeamTemplates } from "../../core/personal/templates/requests";
import { onTemplatesDataChanged } from "../../data/data-events";
import { createResource } from "../../data/resource";

interface CompanyTemplatesKey {
  rootTeamId: string;
  /** "published" are the templates published to the company. "root" are all of its root team, which includes those. */
  list: "published" | "root";
}

const PUBLISHED_LIMIT = 100;
const NO_TEMPLATES: readonly Template[] = [];

export const companyTemplates = createResource({
  keyOf: ({ rootTeamId, list }: CompanyTemplatesKey) => `${rootTeamId}:${list}`,
  teamOf: ({ rootTeamId }) => rootTeamId,
  initial: NO_TEMPLATES,
  async read({ rootTeamId, list }): Promise<readonly Template[]> {
    return list === "published"
      ? (await window.templates.listForCompany(rootTeamId, { limit: PUBLISHED_LIMIT })).templates
      : listTeamTemplates(rootTeamId);
  },
  changedBy: onTemplatesDataChanged,
  concerns: ({ teamId }, { rootTeamId }) => teamId === rootTeamId,
});

export const publishTemplate = (templateId: string, request: { rootTeamId: string; isStandard: boolean }) =>
  companyTemplates.write({
    only: ({ rootTeamId }) => rootTeamId === request.rootTeamId,
    send: () => window.templates.publishToCompany(templateId, request),
    commit: (templates, published) => [published, ...templates.filter(({ id }) => id !== published.id)],
  });
