import type { TemplateContent } from "@shared/productivity/template-content";
import { getTemplateStatLabels } from "@shared/productivity/template-preview";
import { memo, useId } from "react";
import { useTranslation } from "../../../base/i18n";
import { classNames } from "../../../kit/class-names";
import { RowMenu } from "../../../kit/menus/row-menu";
import { RdIcon } from "../../../kit/rd-icon";
import { RowTitleContext } from "../../../kit/rows/row-title";
import { TEMPLATE_KINDS } from "../kinds";
import type { TemplateLibraryItem } from "./catalog";
import "./card.css";

const TEMPLATE_CARD_SUMMARY_NAMES = 3;

export interface TemplateCardActions {
  onOpen: (item: TemplateLibraryItem) => void;
  /** Without it, templates have no menu. Built-in ones never have one. */
  onDelete: ((item: TemplateLibraryItem) => void) | undefined;
}

function childTitles({ kind, payload }: TemplateContent): string[] {
  if (kind === "project") {
    return payload.taskTemplates.toSorted((one, other) => one.order - other.order).map((task) => task.taskTitle);
  }
  return (kind === "task" ? payload.subtasks : payload.steps).map(({ text }) => text);
}

export const TemplatePreviewGridCard = memo(function TemplatePreviewGridCard({
  item,
  onOpen,
  onDelete,
}: TemplateCardActions & { item: TemplateLibraryItem }) {
  const { t } = useTranslation();
  const titleId = useId();
  const { icon, singular } = TEMPLATE_KINDS[item.kind];
  const stat = getTemplateStatLabels(item.kind, item.payload).at(item.kind === "project" ? 0 : -1);
  const names = childTitles(item)
    .map((name) => name.trim())
    .filter(Boolean);
  const more = names.length - TEMPLATE_CARD_SUMMARY_NAMES;
  const remove = item.source === "saved" && onDelete;
  return (
    <>
      <button type="button" className="template-card" onClick={() => onOpen(item)}>
        <span className={classNames("template-card__head", remove && "template-card__head--menu")}>
          <span className="template-card__icon">
            <RdIcon name={icon} size="sm" />
          </span>
          <span className="template-card__title">
            <b id={titleId} className="clip">
              {item.title}
            </b>{" "}
            <small className="clip">{[t(singular), stat].filter(Boolean).join(" · ")}</small>
          </span>
        </span>
        {names.length > 0 && (
          <span className={classNames("template-card__names", more > 0 && "template-card__names--more")}>
            {names.slice(0, TEMPLATE_CARD_SUMMARY_NAMES).map((name, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: names may repeat, and never move
              <span key={index} className="template-card__name clip">
                {name}
              </span>
            ))}
            {more > 0 && <span className="template-card__more">{t("+{{count}} more", { count: more })}</span>}
          </span>
        )}
      </button>
      {remove && (
        <RowTitleContext value={titleId}>
          <RowMenu
            items={[{ id: "delete", label: t("Delete template"), destructive: true, onSelect: () => remove(item) }]}
          />
        </RowTitleContext>
      )}
    </>
  );
});
