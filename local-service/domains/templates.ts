/*
 * Keeps templates in one collection and serves them to users, teams and companies. The personal
 * and team routes work on the same records and differ mainly in the scope and position set on
 * creation. Publishing stores a copy in a company's root team, and listForCompany later picks it
 * out by its scope. Applying reads the template first and passes it to applyTemplate.
 */
import { templatesApi } from "@shared/api/templates";
import { taskVisibilitySchema } from "@shared/common/sharing";
import { type Template, templateSchema } from "@shared/productivity/templates";
import { isCompanyWorkspace } from "@shared/teams/workspace";
import { Records } from "../records";
import { refuse } from "../refusal";
import { type Caller, serve } from "../routes";
import { demand } from "./org-records";
import { roleIn } from "./team-people";
import { teams } from "./team-records";
import { applyTemplate } from "./template-application";

export const templates = new Records(
  "templates",
  templateSchema.extend({ visibility: taskVisibilitySchema.optional() }),
  {
    missing: "TEMPLATE_NOT_FOUND",
    event: "templates.changed",
    teamEvent: "team_templates.changed",
    sharingForbidden: "TEMPLATE_VISIBILITY_FORBIDDEN",
  },
);

const isPublished = ({ scope }: Template) => scope === "company";

/** Templates published to a company are stored in its root team. */
const list = (call: Caller) => ({ templates: templates.list(call) });

/** Returns the user's own company, for requests that don't name one. */
const ownCompany = ({ service, user }: Caller): string =>
  teams.all(service).find(({ record }) => isCompanyWorkspace(record) && roleIn(service, record.id, user.id))?.record
    .id ?? refuse(404, "TEAM_NOT_FOUND");

/**
 * Counts with an empty query, so filters in the request can't lower the number. With three
 * templates in the list, a new one gets position 3 and follows them.
 */
const position = (call: Caller) => templates.list({ ...call, query: {} }).length;

export const templateRoutes = serve(templatesApi, {
  list: (call) => ({ templates: list(call).templates.toReversed() }),
  get: templates.get,
  create: (call) => templates.create(call, { position: position(call) }),
  update: (call) => templates.update(call),
  delete: templates.delete,
  apply: (call) => ({ createdIds: applyTemplate(call, templates.get(call)) }),

  listForCompany(call) {
    // standardOnly is taken out of the query because isWanted applies it: when it is set,
    // published templates pass only if isStandard is true.
    const { standardOnly, ...query } = call.query;
    const isWanted = (template: Template) => isPublished(template) && (template.isStandard || !standardOnly);
    return { templates: templates.list({ ...call, query: { ...query, newestFirst: true } }, isWanted) };
  },

  publishToCompany(call) {
    const { id, ...template } = templates.get(call);
    const rootTeamId = call.body.rootTeamId ?? ownCompany(call);
    demand({ ...call, team: teams.find(call.service, rootTeamId)?.record ?? null }, "manageStandardTemplates");
    // Later entries win: the request's values replace the template's, and the root team and scope
    // replace both. The source keeps its id and isn't changed.
    const body = { ...template, ...call.body, rootTeamId, teamId: rootTeamId, scope: "company" as const };
    return templates.create({ ...call, body: { ...body, visibility: undefined } });
  },

  listByTeam: list,
  createForTeam: (call) => templates.create(call, { scope: "team", position: position(call) }),
  updateForTeam: (call) => templates.update(call),
  deleteForTeam: templates.delete,
  applyForTeam: (call) => ({ createdIds: applyTemplate(call, templates.get(call)) }),
});
