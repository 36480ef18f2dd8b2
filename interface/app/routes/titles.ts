import { msg } from "@shared/i18n/msg";
import { t } from "../../base/i18n";
import { parseWorkspaceDataScope, withoutTrailingSlashes } from "./scope";
import { companyRouteRest, matchesAuthenticatedRoute } from "./table";

const NOT_FOUND_TITLE = "Page not found";

type TitleRules = readonly (readonly [RegExp, string])[];

const HOME_TITLE_RULES: TitleRules = [
  [/^\/home$/, "Today"],
  [/^\/home\/tasks/, "Tasks"],
  [/^\/home\/calendar/, "Calendar"],
  [/^\/home\/settings/, "Settings"],
  [/^\/home\/notes/, "Notes"],
  [/^\/home\/goals/, "Goals"],
  [/^\/home\/habits/, "Habits"],
  [/^\/home\/routines/, "Routines"],
  [/^\/home\/projects/, "Projects"],
  [/^\/home\/recurring-tasks/, "Recurring tasks"],
  [/^\/home\/archive/, "Archive"],
  [/^\/home\/templates/, "Templates"],
  [/^\/home\/planning\/morning/, "Plan your day"],
  [/^\/home\/planning\/evening/, "Wrap up your day"],
  [/^\/home\/teams\/discover$/, "Discover"],
  [/^\/home\/teams$/, "Teams"],
];

const COMPANY_TITLE_RULES: TitleRules = [
  [/^\/departments$/, "Departments"],
  [/^\/dashboards$/, "Dashboards"],
  [/^\/reports$/, "Reports"],
  [/^\/approvals$/, "Approvals"],
  [/^\/approvals\/new$/, "New request"],
  [/^\/approvals\/[^/]+$/, "Approval"],
  [/^\/automations$/, "Automations"],
  [/^\/automations\/new$/, "New automation"],
  [/^\/automations\/[^/]+$/, "Automation"],
  [/^\/templates$/, "Templates"],
  [/^\/admin(\/[^/]+)?$/, "Company settings"],
];

/** The company pages that the command palette offers. */
export const COMPANY_NAV_PAGES = [
  { id: "home", title: msg("Home"), segment: "", keywords: ["company", "workspace"] },
  { id: "departments", title: msg("Departments"), segment: "/departments", keywords: ["company", "department"] },
  { id: "dashboards", title: msg("Dashboards"), segment: "/dashboards", keywords: ["company", "dashboard"] },
  { id: "reports", title: msg("Reports"), segment: "/reports", keywords: ["company", "report"] },
  { id: "approvals", title: msg("Approvals"), segment: "/approvals", keywords: ["company", "approval", "review"] },
  {
    id: "automations",
    title: msg("Automations"),
    segment: "/automations",
    keywords: ["company", "automation", "workflow"],
  },
  { id: "templates", title: msg("Templates"), segment: "/templates", keywords: ["company", "template"] },
  {
    id: "admin",
    title: msg("Company settings"),
    segment: "/admin",
    keywords: ["company", "admin", "settings", "policy"],
  },
] as const;

export const scopedNavTitle = (scopeName: string, title: string): string => `${scopeName} · ${title}`;

export type RouteTitleNames = Partial<Record<"teamName" | "companyName" | "departmentName", string | null>>;

export function resolveRouteDocumentTitle(pathname: string, search = "", names: RouteTitleNames = {}): string {
  const path = withoutTrailingSlashes(pathname);
  const rest = companyRouteRest(path);
  if (rest !== null) {
    return companyTitle(rest, names);
  }
  if (!path.startsWith("/home")) {
    return t("Tarnivex");
  }
  return matchesAuthenticatedRoute(path) ? homeTitle(path, search, names) : NOT_FOUND_TITLE;
}

const titleBy = (rules: TitleRules, path: string) => rules.find(([test]) => test.test(path))?.[1];

function homeTitle(path: string, search: string, { teamName }: RouteTitleNames): string {
  if (path.startsWith("/home/inbox")) {
    return scopedTitle("Inbox", search);
  }
  if (path.startsWith("/home/insights")) {
    return scopedTitle("Insights", search);
  }
  return (
    titleBy(HOME_TITLE_RULES, path) ?? (path.startsWith("/home/teams/") ? (teamName ?? t("Team")) : NOT_FOUND_TITLE)
  );
}

const scopedTitle = (base: string, search: string) =>
  parseWorkspaceDataScope(new URLSearchParams(search).get("scope")) === "teams" ? `Team ${base.toLowerCase()}` : base;

function companyTitle(rest: string, { companyName, departmentName }: RouteTitleNames): string {
  if (rest === "") {
    return companyName ?? t("Company");
  }
  return /^\/departments\/[^/]+$/.test(rest)
    ? (departmentName ?? t("Department"))
    : (titleBy(COMPANY_TITLE_RULES, rest) ?? NOT_FOUND_TITLE);
}

type Named = readonly { id: string; name: string }[];

const nameOf = (list: Named, id: string | undefined) => list.find((record) => record.id === id)?.name ?? null;

export function resolveRouteTitleNames(
  pathname: string,
  { teams, companies, departments }: Record<"teams" | "companies" | "departments", Named>,
): RouteTitleNames {
  const [, root, second, third, fourth] = pathname.split("/");
  if (root === "company") {
    return {
      companyName: nameOf(companies, second),
      departmentName: third === "departments" ? nameOf(departments, fourth) : null,
    };
  }
  return root === "home" && second === "teams" ? { teamName: nameOf(teams, third) } : {};
}
