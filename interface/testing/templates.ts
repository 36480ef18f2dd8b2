import { createClientId } from "@shared/productivity/client-id";
import type { Template } from "@shared/productivity/templates";
import { maja } from "./bridge";

/** A saved template of a personal task. */
export const aTemplate = (fields: Partial<Template> = {}): Template => ({
  id: createClientId(),
  userId: maja.id,
  teamId: null,
  scope: "personal",
  isStandard: false,
  kind: "task",
  title: "A template",
  description: null,
  lifeContext: "personal",
  payload: { taskTitle: "A task" },
  sourceEntityId: null,
  position: 0,
  createdAt: new Date().toISOString(),
  updatedAt: new Date().toISOString(),
  ...fields,
});
