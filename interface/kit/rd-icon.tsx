import { createElement, memo } from "react";
import { classNames } from "./class-names";
import { RD_ICON_PATHS_CORE } from "./icons/core";
import { RD_ICON_PATHS_EXTRA } from "./icons/extra";
import { type IconShape, path } from "./icons/shapes";
import "./rd-icon.css";

export const RD_ICON_PATHS = { ...RD_ICON_PATHS_CORE, ...RD_ICON_PATHS_EXTRA };

export type RdIconName = keyof typeof RD_ICON_PATHS;

const drawnShapes = new Map<RdIconName, readonly IconShape[]>();

/** A page draws hundreds of icons. To keep its elements few, all paths of an icon become one. */
function shapesOf(name: RdIconName): readonly IconShape[] {
  const known = drawnShapes.get(name);
  if (known) {
    return known;
  }
  const shapes: readonly IconShape[] = RD_ICON_PATHS[name];
  const lines = shapes.flatMap((shape) => (shape.tag === "path" ? shape.attrs.d : []));
  const drawn = [...shapes.filter(({ tag }) => tag !== "path"), ...(lines.length > 0 ? [path(lines.join(""))] : [])];
  drawnShapes.set(name, drawn);
  return drawn;
}

const SIZE_CLASS = { sm: "rd-icon rd-icon--sm", md: "rd-icon rd-icon--md", lg: "rd-icon rd-icon--lg" };

interface RdIconProps {
  name: RdIconName;
  size?: keyof typeof SIZE_CLASS;
  className?: string;
}

export const RdIcon = memo(function RdIcon({ name, size = "md", className }: RdIconProps) {
  return (
    <svg className={classNames(SIZE_CLASS[size], className)} viewBox="0 0 24 24" aria-hidden="true" focusable="false">
      {shapesOf(name).map(({ tag, attrs }, key) => createElement(tag, { ...attrs, key }))}
    </svg>
  );
});
