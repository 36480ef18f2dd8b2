import { useState } from "react";
import { Button } from "../../button";
import { ConfirmDialog } from "../../dialog/confirm-dialog";
import { ModalShell } from "../../dialog/modal-shell";
import { FormField } from "../../fields/form-field";
import { AppSelect } from "../../menus/app-select";
import { Sample } from "../sample";

export default function Dialogs() {
  const [open, setOpen] = useState<"form" | "confirm" | "hold" | null>(null);
  const [category, setCategory] = useState("Finance");
  const close = () => setOpen(null);
  return (
    <>
      <Sample name="Dialog" opens="click">
        <Button onClick={() => setOpen("form")}>New project</Button>
      </Sample>
      <Sample name="Confirmation">
        <Button onClick={() => setOpen("confirm")}>Archive project</Button>
        <Button onClick={() => setOpen("hold")}>Delete project</Button>
      </Sample>
      <ModalShell
        open={open === "form"}
        onClose={close}
        title="New project"
        footer={
          <>
            <Button onClick={close}>Cancel</Button>
            <Button variant="primary" onClick={close}>
              Create project
            </Button>
          </>
        }
      >
        <FormField label="Name" required>
          <input className="ui-input" defaultValue="Spring launch" />
        </FormField>
        <FormField label="Category">
          <AppSelect
            value={category}
            onChange={setCategory}
            options={["Finance", "Workshop", "People"].map((name) => ({ value: name, label: name }))}
          />
        </FormField>
      </ModalShell>
      <ConfirmDialog
        open={open === "confirm"}
        title="Archive project?"
        message="You find it in the archive for 30 days."
        confirmLabel="Archive project"
        onConfirm={close}
        onCancel={close}
      />
      <ConfirmDialog
        open={open === "hold"}
        title="Delete project?"
        message="Its 23 tasks are deleted for everyone."
        tone="danger"
        confirmLabel="Delete project"
        confirmInteraction="hold"
        holdPreset="destructive"
        onConfirm={close}
        onCancel={close}
      />
    </>
  );
}
