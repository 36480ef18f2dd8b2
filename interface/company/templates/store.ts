import type { Template } from "@shared/productivity/templates";
import { listTeamTemplates } from "../../core/personal/templates/requests";
import { onTemplatesDataChanged } from "../../data/data-events";
import { makeTitledOnce } from "../../data/lost-answers";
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

/** Publishing creates a copy. */
export function publishTemplate(
  { id, title }: Pick<Template, "id" | "title">,
  request: { rootTeamId: string; isStandard: boolean },
): Promise<Template> {
  const published = { rootTeamId: request.rootTeamId, list: "published" } as const;
  return companyTemplates.write({
    only: ({ rootTeamId }) => rootTeamId === request.rootTeamId,
    send: () =>
      makeTitledOnce({
        key: JSON.stringify(["published", id, request]),
        title,
        known: companyTemplates.peek(published) ?? [],
        send: () => window.templates.publishToCompany(id, request),
        list: () => companyTemplates.load(published, { force: true }),
      }),
    commit: (templates, made) => [made, ...templates.filter((other) => other.id !== made.id)],
  });
}
