export const FIGMA_MARK_PATHS = [
  { fill: "#f24e1e", d: "M19 0v19H9.5a9.5 9.5 0 0 1 0-19z" },
  { fill: "#ff7262", d: "M19 0v19h9.5a9.5 9.5 0 0 0 0-19z" },
  { fill: "#a259ff", d: "M19 19v19H9.5a9.5 9.5 0 0 1 0-19z" },
  { fill: "#1abcfe", d: "M19 28.5a9.5 9.5 0 0 1 19 0 9.5 9.5 0 0 1-19 0z" },
  { fill: "#0acf83", d: "M19 38v9.5A9.5 9.5 0 1 1 9.5 38z" },
];

/** `size` is the width. The height is one and a half times that. */
export const FigmaIcon = ({ size = 16, className }: { size?: number; className?: string }) => (
  <svg className={className} width={size} height={(size * 57) / 38} viewBox="0 0 38 57" aria-hidden="true">
    {FIGMA_MARK_PATHS.map((path) => (
      <path key={path.fill} {...path} />
    ))}
  </svg>
);
