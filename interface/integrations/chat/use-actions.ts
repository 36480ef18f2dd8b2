/*
 * Turns what a user does with a chat destination into requests and feedback. Requests run under
 * the destination's id, so being busy and having an error belong to one row. The service does the
 * sending and updates the list, while this hook adds toasts and row errors. Saving and removing
 * leave a failure to the caller; pausing and testing report it here.
 */
import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { resolveErrorMessage } from "../../base/error-messages";
import { t } from "../../base/i18n";
import type { FormEdit } from "../../kit/fields/use-form";
import { useToast } from "../../kit/toasts/toast-provider";
import { useRowActions } from "../kit/use-row-actions";
import { buildEditBody, type ChatChange, type ChatDestination, type ChatTask, type ChatValues } from "./form";
import { type ChatService, reloadIfOutdated } from "./services";

export type ChatActions = ReturnType<typeof useChatActions>;

export function useChatActions(service: ChatService, teamId: string) {
  const { texts, rowFailure } = service;
  const { toast } = useToast();
  const { run, isBusy, errorOf, setError } = useRowActions();

  // The row's error is cleared only on success, so a failed update leaves the earlier message in
  // place.
  const update = ({ id }: ChatDestination, change: ChatChange, edit: FormEdit<ChatValues>, successMessage: string) =>
    run(id, {
      send: () => service.update(teamId, id, change, edit),
      onDone() {
        setError(id, null);
        toast.success(successMessage);
      },
    });

  return {
    isBusy,
    errorOf,

    /** Rejects when it fails. */
    save(task: ChatTask, values: ChatValues, edit: FormEdit<ChatValues>): Promise<void> {
      // A new destination has no id yet, so "new" stands in as the key.
      if (task.mode === "create") {
        return run("new", { send: () => service.create(teamId, values), onDone: () => toast.success(t(texts.added)) });
      }
      // Replacing sends the address alone. As that change has no events, the service doesn't read
      // the list first.
      return task.mode === "replace"
        ? update(task.destination, { webhookUrl: values.webhookUrl.trim() }, edit, t("Webhook replaced"))
        : update(task.destination, buildEditBody(edit.changed), edit, t(texts.updated));
    },

    /** Rejects when it fails. */
    remove: ({ id }: ChatDestination) => run(id, { send: () => service.remove(teamId, id) }),

    togglePaused: ({ id, enabled }: ChatDestination) =>
      run(id, {
        // Sends the opposite of the state that the row showed: a row with `enabled: true` sends
        // `false`.
        send: () => service.update(teamId, id, { enabled: !enabled }),
        onDone: () => setError(id, null),
        onFailure: (failure) => toast.error(resolveErrorMessage(failure, texts.updateFailure)),
      }),

    test({ id }: ChatDestination) {
      // Clears the result of an earlier test, so an old message doesn't stand beside the one now
      // running.
      setError(id, null);
      return run(id, {
        send: () => service.test(teamId, id),
        onDone() {
          toast.success(t(texts.tested));
          // A test doesn't commit anything to the list, so details such as the last delivery are
          // fetched again.
          service.reload(teamId);
        },
        onFailure(failure) {
          if (normalizeAuthIpcError(failure).code === rowFailure.code) {
            setError(id, t(rowFailure.message));
          } else {
            toast.error(resolveErrorMessage(failure, "Could not send the test message"));
          }
          // Runs whichever way the failure was shown, since a row error may also mean that the
          // list is out of date.
          reloadIfOutdated(service, teamId, failure);
        },
      });
    },
  };
}
