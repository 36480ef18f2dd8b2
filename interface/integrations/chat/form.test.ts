import { expect, it } from "vitest";
import { buildEditBody, type ChatValues, canSubmitChatDialog } from "./form";

const saved: ChatValues = { channelId: "", webhookUrl: "", name: "Helpers", events: ["task.created", "member.left"] };

it.each<[Partial<ChatValues>, object]>([
  [{ name: "  " }, {}],
  [{ name: " Crew " }, { name: "Crew" }],
  [{ name: "", events: [] }, { events: [] }],
])("sends the edit %j as %j", (edit, body) => expect(buildEditBody(edit)).toEqual(body));

it.each([
  [" https://discord.com/api/webhooks/12/a-B_c ", true],
  ["https://canary.discordapp.com/api/v10/webhooks/12/abc?thread_id=4", true],
  ["http://discord.com/api/webhooks/12/abc", false],
  ["https://discord.com.example.org/api/webhooks/12/abc", false],
  ["https://discord.com/api/webhooks/12", false],
  [`https://discord.com/api/webhooks/12/${"a".repeat(300)}`, false],
])("can submit the webhook %s: %s", (webhookUrl, canSubmit) =>
  expect(canSubmitChatDialog({ mode: "create" }, { ...saved, webhookUrl }, {})).toBe(canSubmit),
);
