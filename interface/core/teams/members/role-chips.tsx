import { Chip, classNames } from "../../../kit";
import "./role-chips.css";

const MEMBER_ROLE_CHIP_LIMIT = 2;

interface MemberRoleChipsProps {
  labels: readonly string[];
  maxVisible?: number;
  className?: string;
}

/** The first few of a member's roles, and how many more there are. */
export function MemberRoleChips({ labels, maxVisible = MEMBER_ROLE_CHIP_LIMIT, className }: MemberRoleChipsProps) {
  const visible = labels.slice(0, maxVisible);
  const overflow = labels.length - visible.length;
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
