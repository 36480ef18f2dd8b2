import { TASK_GITHUB_LINK_MAX } from "@shared/common/limits";
import { english } from "@shared/i18n/msg";
import type { GithubLink } from "@shared/productivity/task-links";
import { useImperativeHandle, useState } from "react";
import { useTranslation } from "../../../base/i18n";
import { lazyModule, useLazyModule } from "../../../base/lazy-module";
import { formatGithubRef, githubKindNoun, isGithubLinkAtLimit } from "../../../integrations/github/display";
import { GithubIcon } from "../../../integrations/github/mark";
import { Button } from "../../../kit/button";
import { ConfirmDialog } from "../../../kit/dialog/confirm-dialog";
import { RetainWhileClosing } from "../../../kit/dialog/retain-while-closing";
import { useConfirmedAction } from "../../../kit/dialog/use-confirmed-action";
import { useTaskPanel } from "../../detail/panel-context";
import { TaskSection } from "../../form/section";
import { useTaskStoreActions } from "../../store/context";
import type { LinkSectionProps } from "../kinds";
import { GithubLinkList } from "./list";

const dialogCode = lazyModule(() => import("./dialog"));

export function TaskDetailGithubLinks({ ref }: LinkSectionProps) {
  const { t } = useTranslation();
  const { task, teamId, canEdit } = useTaskPanel();
  const { linkGithubItem, unlinkGithubItem } = useTaskStoreActions();
  const [linking, setLinking] = useState(false);
  const code = useLazyModule(dialogCode, linking);
  const removal = useConfirmedAction({
    run: (link: GithubLink) => unlinkGithubItem(task.id, link),
    failureMessage: "Could not remove this GitHub link",
  });
  useImperativeHandle(ref, () => ({ startAdding: () => setLinking(true) }));

  const links = task.githubLinks;
  const atLimit = isGithubLinkAtLimit(links);
  return (
    <>
      {links.length > 0 && (
        <TaskSection
          title={t("GitHub")}
          action={
            canEdit && (
              <Button
                variant="ghost"
                size="sm"
                disabled={atLimit}
                title={
                  atLimit ? t("Limit of {{TASK_GITHUB_LINK_MAX}} links reached", { TASK_GITHUB_LINK_MAX }) : undefined
                }
                onClick={() => setLinking(true)}
              >
                <GithubIcon size={14} />
                {t("Link issue or PR")}
              </Button>
            )
          }
        >
          <GithubLinkList links={links} canEdit={canEdit} onRemove={removal.ask} />
        </TaskSection>
      )}
      {removal.subject && (
        <ConfirmDialog
          {...removal.dialog}
          tone="danger"
          title={t("Remove GitHub link?")}
          message={english(
            `This unlinks ${formatGithubRef(removal.subject)} from this task. The ${githubKindNoun(removal.subject.kind)} on GitHub is not changed.`,
          )}
          confirmLabel={t("Remove link")}
        />
      )}
      <RetainWhileClosing live={linking && canEdit}>
        {code && teamId !== null && (
          <code.GithubLinkModal
            open
            teamId={teamId}
            linkedLinks={links}
            onLink={(request) => linkGithubItem(task.id, request)}
            onClose={() => setLinking(false)}
          />
        )}
      </RetainWhileClosing>
    </>
  );
}
