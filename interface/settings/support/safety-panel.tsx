import { msg } from "@shared/i18n/msg";
import {
  CONTENT_REPORT_REASON_LABELS,
  CONTENT_REPORT_SUBJECT_TYPE_LABELS,
  type ContentReport,
  formatContentReportStatusLabel,
} from "@shared/support/reports";
import { useState } from "react";
import { useTranslation } from "../../base/i18n";
import { ignoreErrors } from "../../base/ignore-errors";
import { useTrustSafety } from "../../core/trust-safety/context";
import { useSessionRecoveryRefresh } from "../../data/use-session-recovery-refresh";
import { Button } from "../../kit/button";
import { Chip } from "../../kit/chip";
import { formatRelativeTime } from "../../kit/dates/format";
import {
  SettingsPanelMeasure,
  SettingsPanelTitle,
  SettingsRow,
  SettingsSetGroup,
  SettingsSetHeading,
} from "../../kit/settings-rows";
import { SettingsSkeletonRow } from "../../kit/settings-skeletons";
import { useWrite } from "../../kit/use-write";
import { useVisibleLoad } from "./use-visible-load";

export function SafetySection() {
  const { t } = useTranslation();
  return (
    <SettingsPanelMeasure>
      <SettingsPanelTitle>{t("Safety")}</SettingsPanelTitle>
      <SettingsSetHeading>{t("My reports")}</SettingsSetHeading>
      <SettingsSetGroup>
        <ReportsListBody />
      </SettingsSetGroup>
      <SettingsSetHeading>{t("Blocked users")}</SettingsSetHeading>
      <SettingsSetGroup>
        <BlockedUsersListBody />
      </SettingsSetGroup>
    </SettingsPanelMeasure>
  );
}

const fetchMyReports = async () => (await window.trustSafety.listMyReports({ limit: 50 })).reports;

function ReportsListBody() {
  const { t } = useTranslation();
  const { value: reports, error, reload } = useVisibleLoad(fetchMyReports);
  useSessionRecoveryRefresh(reload, error !== undefined);
  if (error) {
    return <FailedLoadRow title={t("Reports didn't load")} error={error} onRetry={reload} />;
  }
  if (!reports) {
    return <SafetySkeletonRow />;
  }
  return reports.length === 0 ? (
    <SettingsRow
      title={t("No reports yet")}
      description={t("Use Report on messages, tasks, or profiles to flag content for review.")}
    />
  ) : (
    reports.map((report) => <ReportRow key={report.id} report={report} />)
  );
}

const REPORT_STATUS_TONES = {
  pending: "warning",
  action_taken: "success",
  reviewing: "neutral",
  escalated: "neutral",
  dismissed: "neutral",
} as const;

const ReportRow = ({ report: { subjectLabel, subjectType, reason, status, createdAt } }: { report: ContentReport }) => (
  <SettingsRow
    title={subjectLabel || CONTENT_REPORT_SUBJECT_TYPE_LABELS[subjectType]}
    description={`${CONTENT_REPORT_REASON_LABELS[reason]} · ${formatRelativeTime(createdAt)}`}
  >
    <Chip variant="status" tone={REPORT_STATUS_TONES[status]}>
      {formatContentReportStatusLabel(status)}
    </Chip>
  </SettingsRow>
);

function BlockedUsersListBody() {
  const { t } = useTranslation();
  const { run } = useWrite();
  const { blocks, blocksLoading, blocksError, refreshBlocks } = useTrustSafety();
  const [unblockingIds, setUnblockingIds] = useState<readonly string[]>([]);

  async function unblock(userId: string) {
    setUnblockingIds((ids) => [...ids, userId]);
    // Another device may have unblocked the user already.
    await run(() => window.trustSafety.unblockUser(userId).catch(ignoreErrors("USER_NOT_BLOCKED")), {
      failed: msg("Couldn't unblock this user."),
      onDone: () => void refreshBlocks({ unblockedUserId: userId }),
    });
    setUnblockingIds((ids) => ids.filter((id) => id !== userId));
  }

  // While a shown list is read again, its rows stay. Otherwise "Unblock" would lose the keyboard's place.
  if (blocksLoading && blocks.length === 0) {
    return <SafetySkeletonRow />;
  }
  if (blocksError) {
    return (
      <FailedLoadRow title={t("Blocked users didn't load")} error={blocksError} onRetry={() => void refreshBlocks()} />
    );
  }
  return blocks.length === 0 ? (
    <SettingsRow
      title={t("No blocked users")}
      description={t("Block someone from their profile or a message menu. They stay hidden until you unblock them.")}
    />
  ) : (
    blocks.map(({ userId, username }) => (
      <SettingsRow key={userId} title={username}>
        <Button variant="ghost" loading={unblockingIds.includes(userId)} onClick={() => void unblock(userId)}>
          {t("Unblock")}
        </Button>
      </SettingsRow>
    ))
  );
}

const SafetySkeletonRow = () => <SettingsSkeletonRow titleWidth="min(14rem, 50%)" metaWidth="min(10rem, 34%)" />;

function FailedLoadRow({ title, error, onRetry }: { title: string; error: string; onRetry: () => void }) {
  const { t } = useTranslation();
  return (
    <SettingsRow title={title} description={<span role="alert">{error}</span>}>
      <Button onClick={onRetry}>{t("Retry")}</Button>
    </SettingsRow>
  );
}
