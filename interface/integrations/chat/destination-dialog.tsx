import type { SlackEvent } from "@shared/integrations/chat-destinations";
import { useId } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { ModalShell } from "../../kit/dialog/modal-shell";
import { Checkbox } from "../../kit/fields/checkbox";
import { FormAlert } from "../../kit/fields/form-alert";
import { FormField } from "../../kit/fields/form-field";
import { type Form, type FormEdit, useForm } from "../../kit/fields/use-form";
import { IntegrationCaption } from "../kit/rows";
import { chatChannelLabel } from "./discord-destinations";
import { groupAvailableDiscordEvents } from "./events";
import { type ChatTask, type ChatValues, canSubmitChatDialog, initialChatValues, toggleChatEvent } from "./form";
import type { ChatService } from "./services";
import { SlackChannelField, WebhookField } from "./target-fields";
import "./destination-dialog.css";

const NAME_MAX_LENGTH = 60;

interface DestinationDialogProps {
  open: boolean;
  task: ChatTask;
  service: ChatService;
  teamId: string;
  availableEvents: readonly SlackEvent[];
  onSave: (task: ChatTask, values: ChatValues, edit: FormEdit<ChatValues>) => Promise<void>;
  onClose: () => void;
  onExited: () => void;
}

export function DestinationDialog(props: DestinationDialogProps) {
  const { open, task, service, teamId, availableEvents, onSave, onClose, onExited } = props;
  const { t } = useTranslation();
  const { texts, target } = service;
  const form = useForm({
    open,
    initial: initialChatValues(task, availableEvents),
    submit: (...edit) => onSave(task, ...edit),
    failureMessage: texts.saveFailure,
    onDone: onClose,
  });
  const { values, errors, isSaving } = form;
  const canSubmit = canSubmitChatDialog(task, values, form.changed);
  const { title, submitLabel, unplacedError } = {
    create: { title: t(texts.add), submitLabel: t("Add channel"), unplacedError: undefined },
    edit: { title: t(texts.editTitle), submitLabel: t("Save changes"), unplacedError: errors[target] },
    replace: {
      title: t("Replace webhook"),
      submitLabel: t("Replace webhook"),
      unplacedError: errors.name ?? errors.events,
    },
  }[task.mode];
  const banner = form.error ?? unplacedError;

  return (
    <ModalShell
      open={open}
      title={title}
      wide={task.mode !== "replace"}
      modalClassName="chat-dialog"
      isDirty={!isSaving && (canSubmit || values.webhookUrl.trim() !== "")}
      // Stays open while saving, so that an error is visible.
      onClose={() => isSaving || onClose()}
      onExited={onExited}
      onSubmit={() => canSubmit && void form.submit()}
      banner={banner && <FormAlert variant="error" message={banner} />}
      footer={
        <>
          <Button disabled={isSaving} onClick={onClose}>
            {t("Cancel")}
          </Button>
          <Button type="submit" variant="primary" disabled={!canSubmit} loading={isSaving}>
            {submitLabel}
          </Button>
        </>
      }
    >
      {target === "webhookUrl" && task.mode !== "edit" && <WebhookField form={form} />}
      {target === "channelId" &&
        (task.mode === "create" ? (
          <SlackChannelField teamId={teamId} form={form} />
        ) : (
          <IntegrationCaption>
            {t("Posting to {{channel}}.", { channel: chatChannelLabel(task.destination) })}
          </IntegrationCaption>
        ))}
      {task.mode !== "replace" && (
        <>
          <FormField
            label={t("Name")}
            error={errors.name}
            hint={task.mode === "create" ? t(texts.nameHint) : undefined}
          >
            <input {...form.text("name")} className="ui-input" maxLength={NAME_MAX_LENGTH} autoComplete="off" />
          </FormField>
          <EventChecklist availableEvents={availableEvents} form={form} />
          <FormAlert variant="error" message={errors.events} />
          <div>
            <IntegrationCaption>{t(texts.audience)}</IntegrationCaption>
            <IntegrationCaption>
              {t(
                "Task updates only post for tasks shared with the whole team. Private or restricted tasks are never sent.",
              )}
            </IntegrationCaption>
          </div>
        </>
      )}
    </ModalShell>
  );
}

function EventChecklist({ availableEvents, form }: { availableEvents: readonly SlackEvent[]; form: Form<ChatValues> }) {
  const { t } = useTranslation();
  const listId = useId();
  return groupAvailableDiscordEvents(availableEvents).map((group) => (
    <fieldset key={group.id} className="chat-events" disabled={form.isSaving}>
      <legend>{t(group.label)}</legend>
      {group.events.map(({ id, label, description }) => (
        <div key={id} className="chat-events__event">
          <Checkbox
            label={t(label)}
            aria-describedby={`${listId}-${id}`}
            checked={form.values.events.includes(id)}
            onChange={() => form.set(({ events }) => ({ events: toggleChatEvent(events, id) }))}
          />
          <span id={`${listId}-${id}`} className="service-caption">
            {t(description)}
          </span>
        </div>
      ))}
    </fieldset>
  ));
}
