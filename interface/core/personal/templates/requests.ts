import { type Template, templateKindSchema } from "@shared/productivity/templates";
import type { ScopeRef } from "../../teams/productivity-scope";

type Api = typeof window.templates;
export type NewTemplate = Parameters<Api["createForTeam"]>[1];
type ApplyTemplateRequest = NonNullable<Parameters<Api["applyForTeam"]>[2]>;

export const listTeamTemplates = async (teamId: string): Promise<Template[]> =>
  (await window.templates.listByTeam(teamId, {})).templates;

export function templateRequests({ lifeContext, teamId }: ScopeRef) {
  const api = window.templates;
  return {
    /** Personal templates are listed by kind, so this combines several requests. */
    async list(): Promise<Template[]> {
      if (teamId) {
        return listTeamTemplates(teamId);
      }
      const answers = await Promise.all(templateKindSchema.options.map((kind) => api.list({ lifeContext, kind })));
      return answers.flatMap(({ templates }) => templates);
    },
    create: (draft: NewTemplate) => (teamId ? api.createForTeam(teamId, draft) : api.create({ ...draft, lifeContext })),
    delete: (id: string) => (teamId ? api.deleteForTeam(teamId, id) : api.delete(id)),
    apply: (id: string, request: ApplyTemplateRequest) =>
      teamId ? api.applyForTeam(teamId, id, request) : api.apply(id, request),
  };
}
