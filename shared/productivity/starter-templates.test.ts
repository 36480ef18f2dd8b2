/*
 * Checks which built-in templates are offered, how their ids are recognised, and that their
 * content passes the template schemas.
 */
import { expect, it } from "vitest";
import type { LifeContext } from "../common/life-context";
import {
  filterStarterTemplates,
  getStarterTemplate,
  isStarterTemplateId,
  STARTER_TEMPLATES,
} from "./starter-templates";
import { serializeTemplatePayloadForApi } from "./template-content";
import {
  type TemplateKind,
  templateProjectPayloadSchema,
  templateRoutinePayloadSchema,
  templateTaskPayloadSchema,
} from "./templates";

// The lists are compared in order, so moving a template changes the result. Client follow-up is
// for business only and weekly planning for personal life only.
it.each<[TemplateKind, LifeContext, string[]]>([
  ["task", "business", ["weekly-review", "client-follow-up", "deep-work-block"]],
  ["task", "personal", ["weekly-review", "deep-work-block"]],
  ["routine", "business", ["morning-startup", "evening-shutdown"]],
  ["routine", "personal", ["morning-startup", "evening-shutdown", "weekly-planning"]],
  ["project", "personal", ["content-calendar"]],
])("offers these %s templates in %s life: %o", (kind, lifeContext, slugs) => {
  expect(filterStarterTemplates(kind, lifeContext).map(({ id }) => id)).toEqual(slugs.map((slug) => `starter:${slug}`));
});

it("recognises a built-in template by its id", () => {
  // Only the prefix is checked, and its case matters. An id can therefore be recognised although
  // no template exists for it, so callers must handle null from the lookup.
  expect(isStarterTemplateId("starter:gone")).toBe(true);
  expect(getStarterTemplate("starter:gone")).toBeNull();
  expect(isStarterTemplateId("Starter:weekly-review")).toBe(false);
});

it("has only built-in templates that the service would accept", () => {
  const schemas = {
    task: templateTaskPayloadSchema,
    routine: templateRoutinePayloadSchema,
    project: templateProjectPayloadSchema,
  };
  for (const { kind, payload } of STARTER_TEMPLATES) {
    // Comparing the error instead of `success` makes a failure show which field was refused.
    expect(schemas[kind].safeParse(serializeTemplatePayloadForApi(kind, payload)).error).toBeUndefined();
  }
});
