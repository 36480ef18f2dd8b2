// biome-ignore-all lint/suspicious/noTemplateCurlyInString: the cases are source code
import { USER_ERROR_MESSAGES } from "@shared/errors/user-messages";
import { expect, it } from "vitest";
import { collectKeys } from "./collect.mjs";
import { findTexts } from "./find.mjs";

it.each<[string, { keys?: string[]; variables?: string[]; templates?: string[]; bare?: string[] }]>([
  [
    '<p title="Open" className="card is-open" role="menu">Room details <b>{english("Join")}</b> · {mod} K</p>',
    { bare: ["Room details ", '"Open"'] },
  ],
  [
    '<>{open ? t("Open") : "Closed"}{`${n} more`}{`${n}+`}Tarnivex</>',
    { keys: ["Open"], bare: ['"Closed"', "`${n} more`"] },
  ],
  ['<b title={t("Hi {{name}}", { name: "Maja" })}>{i18n.t(`Bye`)}</b>', { keys: ["Hi {{name}}", "Bye"] }],
  ['t(one ? "A task" : (label ?? "Tasks"))', { keys: ["A task", "Tasks"], variables: ["label"] }],
  ['const A = "Plain"; export const B = msg("Marked"); t(A); t(B)', { keys: ["Marked", "Plain"] }],
  [
    'resolveErrorMessage(e, "One"); mapApiErrorToFields(e, "Two"); toFailure(e, "Three")',
    { keys: ["One", "Two", "Three"] },
  ],
  ['useForm({ failureMessage: "No luck", title: "Unmarked" }); resolveErrorMessage(e)', { keys: ["No luck"] }],
  [
    't("Open", { count: 1, context: "tasks" }); msg("On", { context: "field" }); t(label, { context: "field" })',
    { keys: ["Open_tasks", "On_field"], variables: ["label"] },
  ],
  ['"Größe …"; t(LABELS[kind]) // t("In a comment")', { variables: ["LABELS[kind]"] }],
  ['t(ok ? "Done" : `Failed: ${why}`)', { keys: ["Done"], templates: ["`Failed: ${why}`"] }],
  ['msg("Open " + name)', { templates: ['"Open " + name'] }],
  ['t("{{count}} left", { count: `${n}+` }); toFailure(e, `Could not load ${noun}`)', { keys: ["{{count}} left"] }],
])("finds the texts to translate in %s", (source, expected) => {
  const { keys, variables, templates, bare } = findTexts("sample.tsx", source);
  const codeOf = (places: { code: string }[]) => places.map(({ code }) => code);
  const found = { keys, variables: codeOf(variables), templates: codeOf(templates), bare: codeOf(bare) };
  expect(found).toEqual({ keys: [], variables: [], templates: [], bare: [], ...expected });
});

it("lists each text once with all files that use it, including error messages", async () => {
  const keys = await collectKeys(["a.ts", "b.ts"].map((file) => ({ file, keys: ["Save it", "Save it"] })));
  expect(keys).toContainEqual({ key: "Save it", files: ["a.ts", "b.ts"] });
  expect(keys).toContainEqual({ key: USER_ERROR_MESSAGES.TASK_NOT_FOUND, files: ["shared/errors/user-messages.ts"] });
});
