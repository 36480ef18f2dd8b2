import type { TemplatePreviewItem, TemplatePreviewSection } from "@shared/productivity/template-preview";
import { memo, useMemo } from "react";
import { useTranslation } from "../../../base/i18n";
import { classNames } from "../../../kit/class-names";
import { WindowedList } from "../../../kit/rows/windowed-list";
import { getItemId } from "../../library/items";
import "../../../kit/rows/row-check.css";
import "./breakdown.css";

interface TemplatePreviewBreakdownProps {
  /** The first section is the item itself, the others are its contents. */
  sections: readonly TemplatePreviewSection[];
  hideItemCopy?: boolean;
}

/** Lists everything that a template creates. */
export const TemplatePreviewBreakdown = memo(function TemplatePreviewBreakdown({
  sections: [primary, ...collections],
  hideItemCopy = false,
}: TemplatePreviewBreakdownProps) {
  const { t } = useTranslation();
  return (
    <div className="template-preview">
      {primary && (
        <section aria-label={t(primary.title)}>
          {primary.items.map((item) => (
            <PreviewCard key={item.id} item={item} hideItemCopy={hideItemCopy} />
          ))}
        </section>
      )}
      {collections.map((section) => (
        <PreviewCollection key={section.id} section={section} />
      ))}
    </div>
  );
});

/** Removes the number from "Steps (3)". */
const previewChildrenHeading = (label: string) => label.replace(/\s*\(\d+\)\s*$/, "").trim();

function PreviewCard({ item, hideItemCopy }: { item: TemplatePreviewItem; hideItemCopy: boolean }) {
  const { t } = useTranslation();
  const { title, subtitle, details = [], children = [], childrenLabel } = item;
  return (
    <>
      {!hideItemCopy && (
        <header className="template-preview__copy">
          <h4>{title}</h4>
          {subtitle && <p>{subtitle}</p>}
        </header>
      )}
      {details.length > 0 && (
        <dl className="template-preview__details">
          {details.map(({ label, value }) => (
            <div key={label}>
              <dt>{t(label)}</dt>
              <dd>{value}</dd>
            </div>
          ))}
        </dl>
      )}
      {children.length > 0 && childrenLabel && (
        <div>
          <PreviewGroupHeader label={t(previewChildrenHeading(childrenLabel))} count={children.length} />
          <PreviewChecklist items={children} />
        </div>
      )}
    </>
  );
}

const PreviewChecklist = ({ label, items }: { label?: string; items: readonly { id: string; title: string }[] }) => (
  <ol className="template-preview__steps" aria-label={label}>
    {items.map(({ id, title }) => (
      <li key={id} className="template-preview__row">
        <PreviewGlyphMark glyph="step" />
        <span>{title}</span>
      </li>
    ))}
  </ol>
);

function PreviewCollection({ section }: { section: TemplatePreviewSection }) {
  const { t } = useTranslation();
  // Make the ids unique, because a task's id is its position, which may occur twice in an invalid payload.
  const items = useMemo(
    () => section.items.map((item, index) => ({ ...item, id: `${section.id} ${index}` })),
    [section],
  );
  return (
    <div>
      <PreviewGroupHeader label={t(section.title)} count={items.length} />
      <WindowedList items={items} getId={getItemId} renderItem={(item) => <PreviewCollectionRow item={item} />} />
    </div>
  );
}

function PreviewCollectionRow({ item }: { item: TemplatePreviewItem }) {
  const { title, details = [], children = [], childrenLabel } = item;
  const meta = details.map(({ value }) => value.trim()).filter(Boolean);
  return (
    <>
      <div className="template-preview__row">
        <PreviewGlyphMark glyph="task" />
        <b>{title}</b>
        {meta.length > 0 && <small>{meta.join(" · ")}</small>}
      </div>
      {children.length > 0 && <PreviewChecklist label={childrenLabel} items={children} />}
    </>
  );
}

export const PreviewGroupHeader = ({ label, count }: { label: string; count: number }) => (
  <h4 className="template-preview__head">
    {label} <span className="num">{count}</span>
  </h4>
);

const PreviewGlyphMark = ({ glyph }: { glyph: "step" | "task" }) => (
  <i className={classNames("template-preview__mark", "rd-check", glyph === "step" && "rd-check--square")} aria-hidden />
);
