import type { FigmaLink } from "@shared/productivity/task-links";
import { useImperativeHandle, useState } from "react";
import { useTranslation } from "../../../base/i18n";
import { lazyModule, useLazyModule } from "../../../base/lazy-module";
import { figmaLimitMessage, isFigmaLinkAtLimit } from "../../../integrations/figma/links";
import { Button, ConfirmDialog, RdIcon, RetainWhileClosing, useConfirmedAction } from "../../../kit";
import { useTaskPanel } from "../../detail/panel-context";
import { TaskSection } from "../../form/section";
import { useTaskStoreActions } from "../../store/context";
import type { LinkSectionProps } from "../kinds";
import { LinkList } from "../link-list";
import { FigmaLinkCard } from "./link-card";

const linkModal = lazyModule(() => import("./link-modal"));

export function TaskDetailFigmaLinks({ ref }: LinkSectionProps) {
  const { t } = useTranslation();
  const { task, canEdit } = useTaskPanel();
  const { addFigmaLink, removeFigmaLink } = useTaskStoreActions();
  const links = task.figmaLinks;
  const atLimit = isFigmaLinkAtLimit(links);
  const [expandedId, setExpandedId] = useState<string | null>(null);
  const [adding, setAdding] = useState(false);
  const modal = useLazyModule(linkModal, adding);
  useImperativeHandle(ref, () => ({ startAdding: () => setAdding(true) }), []);
  const removal = useConfirmedAction<FigmaLink>({
    run: (link) => removeFigmaLink(task.id, link),
    failureMessage: "Could not remove this Figma link",
  });

  const addButton = (
    <Button
      variant="ghost"
      size="sm"
      disabled={atLimit}
      title={
        atLimit ? figmaLimitMessage() : t("Pick a Figma file, or paste a link to a file or frame, to see it here.")
      }
      onClick={() => setAdding(true)}
    >
      <RdIcon name="plus" size="sm" />
      {t("Add Figma link")}
    </Button>
  );
  return (
    <>
      {links.length > 0 && (
        <TaskSection title={t("Figma")} action={canEdit && addButton}>
          <LinkList label={t("Figma links")}>
            {links.map((link) => (
              <FigmaLinkCard
                key={link.id}
                link={link}
                canEdit={canEdit}
                expanded={link.id === expandedId}
                onToggle={() => setExpandedId(link.id === expandedId ? null : link.id)}
                onRemove={() => removal.ask(link)}
              />
            ))}
          </LinkList>
        </TaskSection>
      )}
      <RetainWhileClosing live={adding && canEdit}>
        {modal && (
          <modal.FigmaLinkModal
            open
            links={links}
            teamId={task.teamId ?? null}
            onAdd={(body) => addFigmaLink(task.id, body)}
            onClose={() => setAdding(false)}
          />
        )}
      </RetainWhileClosing>
      <ConfirmDialog
        {...removal.dialog}
        tone="danger"
        title={t("Remove Figma link?")}
        message={t("This removes the link from the task. The Figma file is not changed.")}
        confirmLabel={t("Remove link")}
      />
    </>
  );
}
