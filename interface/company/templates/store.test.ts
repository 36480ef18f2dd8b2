// @vitest-environment jsdom
import { type Template, templateSchema } from "@shared/productivity/templates";
import { expect, it, vi } from "vitest";
import { installBridge } from "../../testing/bridge";
import { testId } from "../../testing/tasks";
import { publishTemplate } from "./store";

it("publishes a template once when the user repeats what got no answer", async () => {
  const createdAt = new Date().toISOString();
  const copy = templateSchema.parse({
    id: testId(1),
    userId: testId(2),
    teamId: null,
    kind: "task",
    title: "Kickoff",
    description: null,
    lifeContext: "business",
    payload: {},
    sourceEntityId: null,
    position: 0,
    createdAt,
    updatedAt: createdAt,
  });
  const templates: Template[] = [];
  const publishToCompany = vi.fn<typeof window.templates.publishToCompany>(() => {
    templates.push(copy);
    return Promise.reject({ code: "NETWORK_ERROR" });
  });
  installBridge({ templates: { publishToCompany, listForCompany: async () => ({ templates }) } });
  const press = () => publishTemplate({ id: "own", title: "Kickoff" }, { rootTeamId: "root", isStandard: true });
  await expect(press()).rejects.toMatchObject({ code: "NETWORK_ERROR" });
  expect(await press()).toEqual(copy);
  expect(publishToCompany).toHaveBeenCalledTimes(1);
});
