import type { ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { formatTodayHeading } from "../../kit/dates/format";
import { Tooltip } from "../../kit/floating/tooltip";
import { IconButton } from "../../kit/icon-button";
import { PageHeader } from "../../kit/page/page-header";
import type { RdIconName } from "../../kit/rd-icon";
import { DayLoadError } from "../home/day/load-error";
import { useDay } from "../home/day/providers";
import type { RitualKind } from "../home/day/ritual-done";
import { TodayFrame } from "../home/list/frames";
import { TaskPanelSplit } from "../home/task-panel-split";
import { useRitualLeaving } from "./use-leaving";
import "./rituals.css";

interface RitualFrameProps {
  kind: RitualKind;
  title: string;
  icon: RdIconName;
  /** Shown before the button for finishing. */
  summary?: ReactNode;
  finishLabel: ReactNode;
  children: ReactNode;
}

export function RitualFrame({ kind, title, icon, summary, finishLabel, children }: RitualFrameProps) {
  const { now } = useDay();
  const { exit, finish } = useRitualLeaving(kind);
  return (
    <>
      <PageHeader
        title={title}
        titleIcon={icon}
        leading={<RitualBackButton onBack={exit} />}
        caption={formatTodayHeading(now)}
        actions={
          <>
            {summary && <span className="ritual-summary">{summary}</span>}
            <Button variant="primary" onClick={finish}>
              {finishLabel}
            </Button>
          </>
        }
      />
      <TaskPanelSplit>
        <TodayFrame className={`ritual-page ritual-page--${kind}`}>
          <DayLoadError />
          {children}
        </TodayFrame>
      </TaskPanelSplit>
    </>
  );
}

function RitualBackButton({ onBack }: { onBack: () => void }) {
  const { t } = useTranslation();
  return (
    <Tooltip content={t("Back to Today")}>
      <IconButton icon="left" label={t("Back to Today")} size="md" className="ritual-back" onClick={onBack} />
    </Tooltip>
  );
}
