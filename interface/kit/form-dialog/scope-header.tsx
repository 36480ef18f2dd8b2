import { SquareAvatar } from "../avatar";
import type { AvatarTone } from "../avatar-tone";
import { RdIcon } from "../rd-icon";
import "./form-dialog.css";

interface ComposeModalScopeHeaderProps {
  workspaceLabel: string;
  workspaceInitial: string;
  workspaceTone?: AvatarTone;
  actionLabel: string;
}

/** The head of a dialog for a new item: its kind, and the workspace it will be in. */
export const ComposeModalScopeHeader = ({
  workspaceLabel,
  workspaceInitial,
  workspaceTone = "c1",
  actionLabel,
}: ComposeModalScopeHeaderProps) => (
  <div className="compose__scope">
    <SquareAvatar size="xs" tone={workspaceTone} text={workspaceInitial} />
    <span className="clip">{workspaceLabel}</span>
    <RdIcon name="right" size="sm" />
    <span aria-hidden="true">{actionLabel}</span>
  </div>
);
