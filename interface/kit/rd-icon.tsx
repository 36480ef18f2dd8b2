import { createElement, memo } from "react";
import { classNames } from "./class-names";
import { RD_ICON_PATHS_CORE } from "./icons/core";
import { RD_ICON_PATHS_EXTRA } from "./icons/extra";
import type { IconShape } from "./icons/shapes";
import "./rd-icon.css";

export const RD_ICON_PATHS = { ...RD_ICON_PATHS_CORE, ...RD_ICON_PATHS_EXTRA };

export type RdIconName = keyof typeof RD_ICON_PATHS;

const SIZE_CLASS = { sm: "rd-icon rd-icon--sm", md: "rd-icon rd-icon--md", lg: "rd-icon rd-icon--lg" };

interface RdIconProps {
  name: RdIconName;
  size?: keyof typeof SIZE_CLASS;
  className?: string;
}

export const RdIcon = memo(function RdIcon({ name, size = "md", className }: RdIconProps) {
  const shapes: readonly IconShape[] = RD_ICON_PATHS[name];
  return (
    <svg className={classNames(SIZE_CLASS[size], className)} viewBox="0 0 24 24" aria-hidden="true" focusable="false">
      {shapes.map(({ tag, attrs }, key) => createElement(tag, { ...attrs, key }))}
    </svg>
  );
});
