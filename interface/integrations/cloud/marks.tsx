export interface CloudMarkProps {
  size?: number;
  className?: string;
}

const mark =
  (...shapes: [fill: string, d: string][]) =>
  ({ size = 20, className }: CloudMarkProps) => (
    <svg className={className} width={size} height={size} viewBox="0 0 24 24" aria-hidden="true">
      {shapes.map(([fill, d]) => (
        <path key={d} fill={fill} d={d} />
      ))}
    </svg>
  );

export const GoogleDriveIcon = mark(
  ["#00ac47", "M8.3 2.5 12 8.9l-3.7 6.4H1z"],
  ["#00832d", "M8.3 2.5h7.4L12 8.9z"],
  ["#ffba00", "M15.7 2.5 23 15.3h-7.3L12 8.9z"],
  ["#ea4335", "M15.7 15.3H23l-3.7 6.3z"],
  ["#2684fc", "M8.3 15.3h7.4l3.6 6.3H4.7z"],
  ["#0066da", "M1 15.3h7.3l-3.6 6.3z"],
);

export const OneDriveIcon = mark(["#0078D4", "M6 19.5a5.5 5.5 0 0 1-.3-11A7 7 0 0 1 18.9 10.5a4.5 4.5 0 0 1 .1 9z"]);

export const DropboxIcon = mark([
  "#0061FF",
  "m6.5 2.5 5.5 3.5-5.5 3.5L1 6zm11 0L23 6l-5.5 3.5L12 6zm-11 7L12 13l-5.5 3.5L1 13zm11 0L23 13l-5.5 3.5L12 13zM12 14.2l5.5 3.5-5.5 3.5-5.5-3.5z",
]);
