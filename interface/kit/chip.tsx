import type { ComponentProps, ReactNode } from "react";
import { classNames } from "./class-names";
import "./chip.css";

interface ChipLook {
  variant?: "tag" | "status" | "filter" | "badge";
  tone?: "neutral" | "success" | "warning" | "danger" | "info";
  /** Used instead of the tone. */
  color?: string;
  selected?: boolean;
  /** Decorative: screen readers skip it. */
  icon?: ReactNode;
}

type ChipProps = ChipLook &
  (
    | ({ as?: "span" } & Omit<ComponentProps<"span">, keyof ChipLook>)
    | ({ as: "button" } & Omit<ComponentProps<"button">, keyof ChipLook>)
  );

export function Chip({ variant = "tag", tone = "neutral", color, selected = false, icon, ...element }: ChipProps) {
  const own = {
    className: classNames(
      "ui-chip",
      (variant === "filter" || variant === "badge") && `ui-chip--${variant}`,
      color ? "ui-chip--color" : tone !== "neutral" && `ui-chip--${tone}`,
      selected && "is-selected",
      element.className,
    ),
    style: color ? { "--chip-color": color, ...element.style } : element.style,
    children: (
      <>
        {icon && <span aria-hidden="true">{icon}</span>}
        {element.children}
      </>
    ),
  };
  if (element.as === "button") {
    const { as: _, ...button } = element;
    return <button type="button" {...button} {...own} />;
  }
  const { as: _, ...span } = element;
  return <span {...span} {...own} />;
}
