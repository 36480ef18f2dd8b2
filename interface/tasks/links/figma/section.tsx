/*
 * Shows the Figma links of a task or a project and lets the user add and remove them. The section
 * works from props alone, and a small wrapper connects it to the open task and the task store.
 * Adding starts from the section's button or from outside through the ref, and opens a dialog that
 * is loaded on demand. Removing asks for confirmation first. The section keeps no copy of the
 * links, so a change shows once the parent passes a new list.
 */
import type { CreateFigmaLinkRequest, FigmaLink } from "@shared/productivity/task-links";
import { useImperativeHandle, useState } from "react";
import { useTranslation } from "../../../base/i18n";
import { lazyModule, useLazyModule } from "../../../base/lazy-module";
import { figmaLimitMessage, isFigmaLinkAtLimit } from "../../../integrations/figma/links";
import { Button } from "../../../kit/button";
import { ConfirmDialog } from "../../../kit/dialog/confirm-dialog";
import { RetainWhileClosing } from "../../../kit/dialog/retain-while-closing";
import { useConfirmedAction } from "../../../kit/dialog/use-confirmed-action";
import type { LinkAddResult } from "../../../kit/link-field/use-link-field";
import { RdIcon } from "../../../kit/rd-icon";
import { useTaskPanel } from "../../detail/panel-context";
import { TaskSection } from "../../form/section";
import { useTaskStoreActions } from "../../store/context";
import type { LinkSectionProps } from "../kinds";
import { LinkList } from "../link-list";
import { FigmaLinkCard } from "./link-card";

/**
 * The dynamic import keeps the dialog and its picker out of the code that is loaded with the
 * section.
 */
const linkModal = lazyModule(() => import("./link-modal"));

/**
 * Binds the store actions to the id of the task in the panel, so the section below needs no
 * knowledge of tasks. The ref is passed through for the caller that starts adding from outside.
 */
export function TaskDetailFigmaLinks({ ref }: LinkSectionProps) {
  const { task, canEdit } = useTaskPanel();
  const { addFigmaLink, removeFigmaLink } = useTaskStoreActions();
  return (
    <FigmaLinksSection
      ref={ref}
      parent="task"
      links={task.figmaLinks}
      teamId={task.teamId}
      canEdit={canEdit}
      onAdd={(body) => addFigmaLink(task.id, body)}
      onRemove={(link) => removeFigmaLink(task.id, link)}
    />
  );
}

interface FigmaLinksSectionProps extends Partial<LinkSectionProps> {
  /** A task's first link is added in the panel's menu. For a project, this section needs its own button. */
  parent: "task" | "project";
  links: readonly FigmaLink[];
  teamId: string | null;
  canEdit: boolean;
  /** Never rejects. */
  onAdd: (body: CreateFigmaLinkRequest) => Promise<LinkAddResult>;
  onRemove: (link: FigmaLink) => Promise<unknown>;
}

export function FigmaLinksSection({ ref, parent, links, teamId, canEdit, onAdd, onRemove }: FigmaLinksSectionProps) {
  const { t } = useTranslation();
  const isProject = parent === "project";
  const atLimit = isFigmaLinkAtLimit(links);
  // One id serves the whole list, so expanding a card collapses the one before. The id of a link
  // that has been removed matches no card and does no harm.
  const [expandedId, setExpandedId] = useState<string | null>(null);
  const [adding, setAdding] = useState(false);
  // Is empty until the module has loaded, so after the first click the dialog can appear with a
  // short delay.
  const modal = useLazyModule(linkModal, adding);
  // The empty dependency list is enough, because React keeps setAdding the same for the life of
  // the component.
  useImperativeHandle(ref, () => ({ startAdding: () => setAdding(true) }), []);
  // A card only hands its link to ask. The call to onRemove belongs to the confirm dialog, which
  // gets its state from removal.dialog.
  const removal = useConfirmedAction<FigmaLink>({
    run: onRemove,
    failureMessage: "Could not remove this Figma link",
  });

  // At the limit the button stays in place but is disabled, and its title gives the limit message
  // instead of the usual hint.
  const addButton = (
    <Button
      variant={isProject ? "secondary" : "ghost"}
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
  // A task without links draws no section, and neither does an empty project that the user cannot
  // edit. Both dialogs stand outside that condition, so startAdding also works for a task's first
  // link. The add dialog is always given open, so live decides when it closes: either through
  // onClose or because canEdit is lost.
  return (
    <>
      {(links.length > 0 || (isProject && canEdit)) && (
        <TaskSection title={t("Figma")} action={canEdit && addButton}>
          {links.length > 0 && (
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
          )}
        </TaskSection>
      )}
      <RetainWhileClosing live={adding && canEdit}>
        {modal && (
          <modal.FigmaLinkModal open links={links} teamId={teamId} onAdd={onAdd} onClose={() => setAdding(false)} />
        )}
      </RetainWhileClosing>
      <ConfirmDialog
        {...removal.dialog}
        tone="danger"
        title={t("Remove Figma link?")}
        message={
          isProject
            ? t("This removes the link from the project. The Figma file is not changed.")
            : t("This removes the link from the task. The Figma file is not changed.")
        }
        confirmLabel={t("Remove link")}
      />
    </>
  );
}
