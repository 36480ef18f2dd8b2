import { Banner } from "../../banner";
import { Button } from "../../button";
import { FormAlert } from "../../fields/form-alert";
import { Tooltip } from "../../floating/tooltip";
import { SidebarNoteShell } from "../../sidebar-note";
import { MetricCard, MetricCardSkeleton } from "../../states/metric-card";
import { ProgressBar } from "../../states/progress-bar";
import { EmbeddedSectionSkeleton, SkeletonBlock, SkeletonCircle, SkeletonText } from "../../states/skeleton";
import { Spinner } from "../../states/spinner";
import { SyncStatusIndicator } from "../../states/sync-status-indicator";
import { useToast } from "../../toasts/toast-provider";
import { Sample } from "../sample";

export default function Messages() {
  const { toast } = useToast();
  return (
    <>
      <Sample name="In place">
        <FormAlert variant="error" message="Email or password is incorrect." />
        <FormAlert variant="warning" message="Your session expired. Sign in again to continue." />
        <FormAlert variant="success" message="Your account was deleted." />
        <FormAlert variant="info" title="Sync paused." message="Try again in 45s." onDismiss={() => {}} />
      </Sample>
      <Sample name="Progress">
        <div className="gallery__list">
          <ProgressBar label="Uploading" percent={40} />
        </div>
      </Sample>
      <Sample name="Figures">
        <div className="metric-strip">
          <MetricCard label="Score" value={68} delta="+4" deltaUp />
          <MetricCard label="Late" value={2} tone="danger" variant="embedded" />
          <MetricCardSkeleton />
        </div>
      </Sample>
      <Sample name="Banner">
        <div className="gallery__list">
          <Banner>Archived items are kept for 30 days.</Banner>
          <Banner variant="warning" title="Calendar disconnected." action={<Button size="sm">Reconnect</Button>}>
            New events don't arrive.
          </Banner>
        </div>
      </Sample>
      <Sample name="Toast" opens="click">
        <Button onClick={() => toast.success("Task archived", { action: { label: "Undo", onClick() {} } })}>
          Done
        </Button>
        <Button onClick={() => toast.error("Couldn't save the task. Try again.")}>Failed</Button>
      </Sample>
      <Sample name="Tooltip" opens="pointerover">
        <Tooltip content="New task (C)">
          <Button>New task</Button>
        </Tooltip>
      </Sample>
      <Sample name="Note">
        <SidebarNoteShell icon="download" title="Update ready" onDismiss={() => {}}>
          <p>Restart to use version 1.1.</p>
        </SidebarNoteShell>
      </Sample>
      <Sample name="Saving">
        <SyncStatusIndicator isSaving={false} idleLabel="Saved" />
        <SyncStatusIndicator isSaving showDelay={0} />
        <SyncStatusIndicator isSaving={false} error="Couldn't save the note." />
      </Sample>
      <Sample name="Waiting">
        <Spinner size="sm" />
        <Spinner />
        <Spinner size="lg" />
        <SkeletonCircle size={28} />
        <SkeletonText width={120} />
        <SkeletonBlock width={80} height={28} radius={7} />
        <EmbeddedSectionSkeleton align="start" />
      </Sample>
    </>
  );
}
