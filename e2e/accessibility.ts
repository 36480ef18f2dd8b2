import { readFileSync } from "node:fs";
import { createRequire } from "node:module";
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { settle } from "./controls";

const axeSource = readFileSync(createRequire(import.meta.url).resolve("axe-core/axe.min.js"), "utf8");

/** Runs the checker in the page. It leaves out its rules whose faults are never serious. */
const FIND_SERIOUS = `(async () => {
  const isSerious = ({ impact }) => impact === "serious" || impact === "critical";
  const others = axe._audit.rules.filter((rule) => rule.impact && !isSerious(rule));
  const rules = Object.fromEntries(others.map(({ id }) => [id, { enabled: false }]));
  const { violations } = await axe.run(document, { resultTypes: ["violations"], rules });
  return violations.filter(isSerious).flatMap(({ id, nodes }) => nodes.map(({ html }) => id + ": " + html));
})()`;

/** Accessibility faults of the page that the checker rates as serious or critical, each with its element. */
export async function findSeriousFaults(page: Page): Promise<string[]> {
  // Loading the checker takes longer than a check.
  if (!(await page.evaluate(() => "axe" in window))) {
    await page.evaluate(axeSource);
  }
  // During the check toasts may fade in or out, and a button may become enabled. No colour is measured halfway.
  const steady = await page.evaluateHandle(() => {
    const sheet = new CSSStyleSheet();
    sheet.replaceSync(`
      *, ::before, ::after { transition: none !important }
      .ui-toast { opacity: 1 !important; transform: none !important }
    `);
    document.adoptedStyleSheets.push(sheet);
    return sheet;
  });
  const faults = await page.evaluate<string[]>(FIND_SERIOUS);
  await steady.evaluate((sheet) => {
    document.adoptedStyleSheets = document.adoptedStyleSheets.filter((other) => other !== sheet);
  });
  return faults;
}

/**
 * Says what is wrong with the headings, by which users of screen readers find their way: a page has a single title, and
 * no level is left out.
 */
export const findHeadingFaults = (page: Page): Promise<string[]> =>
  page.evaluate(() => {
    const written = ".rich-text, .markdown";
    const headings = [...document.querySelectorAll("h1, h2, h3, h4, h5, h6")]
      .filter((heading) => heading.checkVisibility({ visibilityProperty: true }) && !heading.closest(written))
      .map(({ tagName, textContent }) => ({ level: Number(tagName[1]), text: textContent }));
    const titles = headings.filter(({ level }) => level === 1);
    return [
      ...(titles.length === 1 ? [] : [`titles: ${titles.map(({ text }) => text).join(", ")}`]),
      ...headings
        .filter(({ level }, index) => level > (headings[index - 1]?.level ?? level) + 1)
        .map(({ text }) => `too low a level: ${text}`),
    ];
  });

/** Checks the page in the dark and in the light theme. */
export async function expectAccessible(page: Page): Promise<void> {
  for (const theme of ["dark", "light"]) {
    await page.evaluate((value) => document.documentElement.setAttribute("data-theme", value), theme);
    await settle(page);
    expect(await findSeriousFaults(page)).toEqual([]);
  }
}
