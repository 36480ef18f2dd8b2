import { english } from "@shared/i18n/msg";
import { meetingProviderLabel } from "@shared/integrations/meetings";
import type { MeetingLink } from "@shared/productivity/task-links";
import { useImperativeHandle, useLayoutEffect, useRef, useState } from "react";
import { useTranslation } from "../../../base/i18n";
import { lazyModule, useLazyModule } from "../../../base/lazy-module";
import { OAuthWaitingNotice } from "../../../integrations/connect/oauth-waiting-notice";
import { ConfirmDialog } from "../../../kit/dialog/confirm-dialog";
import { shouldRestoreFocus } from "../../../kit/dialog/focus";
import { RetainWhileClosing } from "../../../kit/dialog/retain-while-closing";
import { useConfirmedAction } from "../../../kit/dialog/use-confirmed-action";
import { FormAlert } from "../../../kit/fields/form-alert";
import { useRdMenu } from "../../../kit/menus/use-rd-menu";
import { useTaskPanel } from "../../detail/panel-context";
import { TaskSection } from "../../form/section";
import { useTaskStoreActions } from "../../store/context";
import type { LinkSectionProps } from "../kinds";
import { AddMeetingMenu } from "./add-menu";
import { MeetingLinkList } from "./list";
import { isMeetingLinkAtLimit } from "./model";
import { useTaskMeetingActions } from "./use-meeting-actions";

const dialogCode = lazyModule(() => import("./dialog"));

export function TaskDetailMeetingLinks({ ref }: LinkSectionProps) {
  const { t } = useTranslation();
  const { task, canEdit } = useTaskPanel();
  const { addMeetingLink, removeMeetingLink } = useTaskStoreActions();
  const menu = useAddMenu(ref);
  const [pasting, setPasting] = useState(false);
  const code = useLazyModule(dialogCode, pasting);
  const { consent, ...creation } = useTaskMeetingActions({ task, canEdit });
  const removal = useConfirmedAction({
    run: (link: MeetingLink) => removeMeetingLink(task.id, link),
    failureMessage: "Could not remove this meeting link",
  });

  const links = task.meetingLinks;
  const adding = menu.open || pasting || creation.creating || consent.waiting || consent.error !== null;
  return (
    <>
      {(links.length > 0 || (canEdit && adding)) && (
        <TaskSection
          title={t("Meeting")}
          action={
            canEdit && (
              <AddMeetingMenu
                menu={menu}
                options={creation.options}
                atLimit={isMeetingLinkAtLimit(links)}
                busy={creation.creating}
                onPaste={() => setPasting(true)}
                onSelect={creation.select}
              />
            )
          }
        >
          {consent.waiting && <OAuthWaitingNotice onCancel={consent.cancel} />}
          <FormAlert variant="error" message={consent.error} onDismiss={consent.dismissError} />
          <MeetingLinkList links={links} canEdit={canEdit} onRemove={removal.ask} />
        </TaskSection>
      )}
      {removal.subject && (
        <ConfirmDialog
          {...removal.dialog}
          tone="danger"
          title={t("Remove meeting link?")}
          message={english(
            `This removes the ${meetingProviderLabel(removal.subject.provider)} link from the task. The meeting itself is not cancelled.`,
          )}
          confirmLabel={t("Remove link")}
        />
      )}
      <ConfirmDialog
        open={creation.pendingCreate !== null}
        title={t("Create another meeting?")}
        message={t(
          "This task already has a meeting created by Tarnivex. A second one adds another calendar event and link.",
        )}
        confirmLabel={t("Create meeting")}
        onConfirm={creation.confirmPending}
        onCancel={creation.cancelPending}
      />
      <RetainWhileClosing live={pasting && canEdit}>
        {code && (
          <code.MeetingLinkModal
            open
            links={links}
            onAdd={(url) => addMeetingLink(task.id, url)}
            onClose={() => setPasting(false)}
          />
        )}
      </RetainWhileClosing>
    </>
  );
}

/** An empty section disappears when its menu closes. The focus then returns to the button that had opened the menu. */
function useAddMenu(ref: LinkSectionProps["ref"]) {
  const menu = useRdMenu();
  const caller = useRef<Element | null>(null);
  useImperativeHandle(ref, () => ({
    startAdding() {
      caller.current = document.activeElement;
      menu.show();
    },
  }));
  const { open, triggerRef } = menu;
  useLayoutEffect(() => {
    if (!open && caller.current instanceof HTMLElement) {
      if (shouldRestoreFocus(document.activeElement, triggerRef.current)) {
        caller.current.focus({ preventScroll: true });
      }
      caller.current = null;
    }
  }, [open, triggerRef]);
  return menu;
}
