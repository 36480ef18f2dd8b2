import { useTranslation } from "../../../base/i18n";
import { KIND_CATEGORIES, TEMPLATE_KINDS } from "../kinds";
import type { TemplateCounts, TemplateLibraryCategory } from "./catalog";
import "../../../kit/panes/side-nav.css";
import "./layout.css";

interface TemplatesCategorySidebarProps {
  activeCategory: TemplateLibraryCategory;
  counts?: TemplateCounts | undefined;
  /** Left out in the placeholder. */
  onSelect?: (category: TemplateLibraryCategory) => void;
}

export function TemplatesCategorySidebar({ activeCategory, counts, onSelect }: TemplatesCategorySidebarProps) {
  const { t } = useTranslation();
  const entry = (category: TemplateLibraryCategory, label: string) => (
    <button
      key={category}
      type="button"
      aria-current={category === activeCategory}
      onClick={() => onSelect?.(category)}
    >
      <span className="clip">{label}</span> {counts && <span className="num">{counts[category]}</span>}
    </button>
  );
  return (
    <nav className="side-nav" aria-label={t("Template categories")} inert={!onSelect}>
      {entry("all", t("All templates"))}
      {entry("saved", t("Saved by you"))}
      <p>{t("Type")}</p>
      {KIND_CATEGORIES.map((kind) => entry(kind, t(TEMPLATE_KINDS[kind].plural)))}
    </nav>
  );
}
