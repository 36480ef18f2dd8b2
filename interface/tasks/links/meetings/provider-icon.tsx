import type { MeetingProvider } from "@shared/integrations/meetings";
import { RdIcon } from "../../../kit/rd-icon";

/** The providers' own colours. They are the same in every theme. */
const MARKS: Readonly<Record<Exclude<MeetingProvider, "other">, readonly [fill: string, path: string][]>> = {
  meet: [
    ["#ea4335", "M1 8.5 6 3.5v5z"],
    ["#2684fc", "M1 8.5h5v7H1z"],
    ["#0066da", "M1 15.5h5v5H2.5A1.5 1.5 0 0 1 1 19z"],
    ["#ffba00", "M6 3.5h10A1.5 1.5 0 0 1 17.5 5v3.6L13.2 12V8.5H6z"],
    ["#00ac47", "M6 15.5h7.2V12l4.3 3.4V19a1.5 1.5 0 0 1-1.5 1.5H6z"],
    ["#00832d", "m13.2 12 8.5-6.8a.8.8 0 0 1 1.3.6v12.4a.8.8 0 0 1-1.3.6z"],
  ],
  teams: [
    ["#5059c9", "M17 10h5a1 1 0 0 1 1 1v4.5a3.5 3.5 0 0 1-6 2.4zM20 4a2.3 2.3 0 1 1 0 4.6A2.3 2.3 0 0 1 20 4z"],
    ["#7b83eb", "M8 10h9.5a1 1 0 0 1 1 1v5.5a5.3 5.3 0 0 1-10.5 0zM13.5 2.2a3.2 3.2 0 1 1 0 6.4 3.2 3.2 0 0 1 0-6.4z"],
    ["#4b53bc", "M2 6.5h10a1 1 0 0 1 1 1v10a1 1 0 0 1-1 1H2a1 1 0 0 1-1-1v-10a1 1 0 0 1 1-1z"],
    ["#ffffff", "M4 9.3h6v1.4H7.8v5.2H6.2v-5.2H4z"],
  ],
  zoom: [
    ["#0b5cff", "M7 1h10a6 6 0 0 1 6 6v10a6 6 0 0 1-6 6H7a6 6 0 0 1-6-6V7a6 6 0 0 1 6-6z"],
    ["#ffffff", "M5 8.3h7.5a2 2 0 0 1 2 2v5.4H7a2 2 0 0 1-2-2zM15.3 10.8 19 8.3v7.4l-3.7-2.5z"],
  ],
};

interface MeetingProviderIconProps {
  provider: MeetingProvider;
  size?: number;
  className?: string;
}

export const MeetingProviderIcon = ({ provider, size = 18, className }: MeetingProviderIconProps) =>
  provider === "other" ? (
    <RdIcon name="video" size="md" className={className} />
  ) : (
    <svg className={className} width={size} height={size} viewBox="0 0 24 24" aria-hidden="true">
      {MARKS[provider].map(([fill, path]) => (
        <path key={fill} fill={fill} d={path} />
      ))}
    </svg>
  );
