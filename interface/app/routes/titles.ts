import { msg } from "@shared/i18n/msg";
import { t } from "../../base/i18n";
import { withoutTrailingSlashes } from "./scope";
import { companyRouteRest, findRoutePattern, NOT_FOUND_TITLE, ROUTE_TITLES, type RouteTitleNames } from "./table";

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

export function resolveRouteDocumentTitle(pathname: string, search = "", names: RouteTitleNames = {}): string {
  const path = withoutTrailingSlashes(pathname);
  const pattern = findRoutePattern(path);
  if (!pattern) {
    return path.startsWith("/home") || companyRouteRest(path) !== null ? NOT_FOUND_TITLE : t("Tarnivex");
  }
  const title = ROUTE_TITLES[pattern];
  return typeof title === "string" ? title : title(names, search);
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
