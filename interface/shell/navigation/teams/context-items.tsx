import { msg } from "@shared/i18n/msg";
import { t } from "../../../base/i18n";
import type { ContextMenuItem } from "../../../kit/menus/context-menu-items";
import { RdIcon, type RdIconName } from "../../../kit/rd-icon";
import type { TeamStep } from "./order";

const STEPS = [
  { step: "up", label: msg("Move up"), icon: "up" },
  { step: "down", label: msg("Move down"), icon: "down" },
  { step: "top", label: msg("Move to top"), icon: "up" },
] as const;

export interface TeamContextOptions {
  pinned: boolean;
  onOpen?: () => void;
  onTogglePin: () => void;
  onStep: (step: TeamStep) => void;
  canStep: (step: TeamStep) => boolean;
}

const item = (id: string, label: string, icon: RdIconName, onSelect: () => void) => ({
  id,
  label,
  icon: <RdIcon name={icon} size="sm" />,
  onSelect,
});

export const buildTeamContextItems = ({
  pinned,
  onOpen,
  onTogglePin,
  onStep,
  canStep,
}: TeamContextOptions): ContextMenuItem[] => [
  ...(onOpen ? [item("open", t("Open"), "arrowright", onOpen)] : []),
  item("pin", pinned ? t("Unpin") : t("Pin"), "pin", onTogglePin),
  { id: "order-separator", separator: true },
  ...STEPS.map(({ step, label, icon }) => ({
    ...item(`move-${step}`, t(label), icon, () => onStep(step)),
    disabled: !canStep(step),
  })),
];
