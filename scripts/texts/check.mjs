// Part of the lint step: refuses a text that is put together inside `t` or `msg`.
import { listPlaces, scanSources } from "./collect.mjs";

const templates = listPlaces(scanSources(), "templates");
if (templates.length > 0) {
  console.error(templates.join("\n"));
  console.error('A text is one whole literal: t("Connected {{name}}", { name }). What stays English stands outside t.');
  process.exitCode = 1;
}
