import { useTranslation } from "../../base/i18n";
import { RdRow } from "../../kit/rows/rd-row";
import { buildTaskRowListCheckClassName } from "../../tasks/model/row-rules";
import type { TodayCheckItem } from "./day/check-items";
import "../../tasks/views/row/row.css";

export function TodayCheckRow({ item: { title, done, busy, meta, onToggle } }: { item: TodayCheckItem }) {
  const { t } = useTranslation();
  return (
    <RdRow
      title={title}
      meta={meta}
      done={done}
      leading={
        <button
          type="button"
          className={buildTaskRowListCheckClassName(done)}
          aria-label={done ? t("Mark {{title}} not done", { title }) : t("Mark {{title}} done", { title })}
          disabled={busy}
          onClick={onToggle}
        />
      }
    />
  );
}
