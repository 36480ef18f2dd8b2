import type { GithubLink } from "@shared/productivity/task-links";
import type { ComponentProps } from "react";
import { Chip } from "../../kit/chip";
import { type GithubTone, githubChecksLabel, githubChecksTone, githubStateLabel, githubStateTone } from "./display";

const LOOKS: Readonly<Record<GithubTone, Pick<ComponentProps<typeof Chip>, "tone" | "color">>> = {
  ok: { tone: "success" },
  muted: { tone: "neutral" },
  violet: { color: "var(--rd-av-5)" },
  danger: { tone: "danger" },
};

type GithubStatusChipProps = Pick<GithubLink, "state" | "kind"> & Partial<Pick<GithubLink, "checks">>;

export const GithubStatusChip = ({ state, kind, checks }: GithubStatusChipProps) => (
  <>
    <Chip {...LOOKS[githubStateTone(state)]}>{githubStateLabel(state)}</Chip>
    {kind === "pull_request" && checks && (
      <Chip {...LOOKS[githubChecksTone(checks)]} icon={<i className="ui-dot" style={{ "--dot": "currentColor" }} />}>
        {githubChecksLabel(checks)}
      </Chip>
    )}
  </>
);
