import { t } from "../../../base/i18n";
import type { GithubLinkSummary } from "../../../integrations/github/display";
import { GithubIcon } from "../../../integrations/github/mark";
import { AvatarMark } from "../../../kit/avatar";
import { avatarToneForId } from "../../../kit/avatar-tone";
import { Chip } from "../../../kit/chip";
import { RdIcon } from "../../../kit/rd-icon";
import { ListSelectionCheckbox } from "../../../kit/rows/list-selection-checkbox";
import { rowPartId } from "../../../kit/rows/row-button";
import type { BulkSelectionProps } from "../../../kit/rows/selection";
import type { TaskDisplay } from "../../model/display";
import { shouldShowListCategoryChip } from "../../model/row-rules";
import "./row.css";

const TASK_COMPLETE_BURST_ANGLES = [0, 52, 104, 156, 208, 260, 312];

export const TaskCompleteBurst = () => (
  <span className="tm-burst" aria-hidden="true">
    {TASK_COMPLETE_BURST_ANGLES.map((angle) => (
      <i key={angle} style={{ "--burst-angle": `${angle}deg` }} />
    ))}
  </span>
);

export const TaskGithubIndicator = ({ summary: { count, tone, label } }: { summary: GithubLinkSummary }) => (
  <span className={`tm-sign tm-sign--${tone}`} role="img" title={label}>
    <GithubIcon size={13} />
    {count > 1 && count}
  </span>
);

export function TaskPrivateChip() {
  return <Chip icon={<RdIcon name="lock" size="sm" />}>{t("Private")}</Chip>;
}

/** For the description of a completed task's own button. */
export const TaskDoneText = ({ titleId }: { titleId: string }) => (
  <span id={rowPartId(titleId, "done")} hidden>
    {t("Done")}
  </span>
);

/** For a task that has to wait for another one. */
export function TaskBlockedChip() {
  return (
    <Chip tone="danger" icon={<RdIcon name="lock" size="sm" />}>
      {t("Blocked")}
    </Chip>
  );
}

export const TaskCategoryChip = ({ model }: { model: Pick<TaskDisplay, "categoryName" | "catColor"> }) =>
  shouldShowListCategoryChip(model.categoryName) && (
    <span className="tm-row__cat">
      <i className="ui-dot" style={{ "--dot": model.catColor }} />
      {model.categoryName}
    </span>
  );

interface TaskAssigneeAvatarProps {
  assigneeId: string | null;
  model: Pick<TaskDisplay, "hasAssignee" | "avatarUrl" | "avatarInitials">;
}

export const TaskAssigneeAvatar = ({ assigneeId, model }: TaskAssigneeAvatarProps) =>
  model.hasAssignee &&
  assigneeId && (
    <AvatarMark size="xs" tone={avatarToneForId(assigneeId)} text={model.avatarInitials} avatarUrl={model.avatarUrl} />
  );

/** Only for rows where `shouldShowTaskSelectionCheckbox` holds. */
export const TaskSelectionCheckbox = ({
  title,
  titleId,
  bulkSelected = false,
  onBulkCheckboxToggle,
}: Partial<BulkSelectionProps> & { title: string; titleId: string }) => (
  <ListSelectionCheckbox
    checked={bulkSelected}
    titleId={titleId}
    ariaLabel={t("Select {{title}}", { title })}
    onToggle={() => onBulkCheckboxToggle?.()}
  />
);
