import { Chip } from "../../../kit/chip";
import { classNames } from "../../../kit/class-names";
import { visibleMemberRoleLabels } from "./role-labels";
import "./role-chips.css";

interface MemberRoleChipsProps {
  labels: readonly string[];
  maxVisible?: number;
  className?: string;
}

/** Shows a member's first roles, and how many more there are. */
export function MemberRoleChips({ labels, maxVisible, className }: MemberRoleChipsProps) {
  const { visible, overflow } = visibleMemberRoleLabels(labels, maxVisible);
  return (
    visible.length > 0 && (
      <span className={classNames("member-roles", className)}>
        {visible.map((label) => (
          <Chip key={label}>{label}</Chip>
        ))}
        {overflow > 0 && <Chip>+{overflow}</Chip>}
      </span>
    )
  );
}
