import { msg } from "@shared/i18n/msg";
import type { ComponentType, ReactNode } from "react";
import { RdIcon } from "../../kit/rd-icon";
import { ZapierIcon } from "../apps/zapier-mark";
import { ZAPIER_OFFER, ZapierSection } from "../apps/zapier-section";
import { useDiscordDestinations } from "../chat/discord-destinations";
import { DiscordIcon } from "../chat/discord-mark";
import { DISCORD_OFFER, DiscordSection, SLACK_OFFER, SlackSection } from "../chat/sections";
import { useSlackStatus } from "../chat/slack-status";
import { useCloudConnections } from "../cloud/connections";
import { CloudFilesSettingsSection } from "../cloud/settings-section";
import { FigmaIcon } from "../figma/mark";
import { FigmaTeamSection } from "../figma/sections";
import { useFigmaTeamStatus } from "../figma/status";
import { GithubIcon } from "../github/mark";
import { GITHUB_OFFER, GithubSection } from "../github/section";
import { useGithubStatus } from "../github/status";
import type { TeamSectionProps } from "../kit/section";
import { SlackIcon } from "../slack/mark";
import {
  type SummaryState,
  summarizeCloud,
  summarizeDiscord,
  summarizeFigma,
  summarizeGithub,
  summarizeSlack,
  summarizeZapier,
} from "../summaries";
import { teamSyncIntegration } from "../sync/section";
import { SYNC_TOOLS } from "../sync/tools";
import { useZapierTeamView } from "../zapier-view";

export interface TeamIntegration {
  /** Used in the address. */
  id: string;
  /** In English, like the description. */
  name: string;
  description: string;
  icon: ReactNode;
  /** Loads the same data as the section, which then opens without a request. */
  useSummary: (teamId: string) => SummaryState;
  Section: ComponentType<TeamSectionProps>;
}

export const TEAM_INTEGRATIONS: readonly TeamIntegration[] = [
  {
    id: "cloud",
    name: msg("Cloud files"),
    description: msg("Link files from Google Drive, OneDrive and Dropbox without uploading copies."),
    icon: <RdIcon name="folder" />,
    useSummary(teamId) {
      const { data, isLoading, failed } = useCloudConnections(teamId);
      return { loading: isLoading, summary: summarizeCloud(data, failed) };
    },
    Section: CloudFilesSettingsSection,
  },
  {
    id: "github",
    name: msg("GitHub"),
    description: GITHUB_OFFER,
    icon: <GithubIcon />,
    useSummary(teamId) {
      const { status, isLoading, error } = useGithubStatus(teamId);
      return { loading: isLoading, summary: summarizeGithub(status, error !== null) };
    },
    Section: GithubSection,
  },
  {
    id: "discord",
    name: msg("Discord"),
    description: DISCORD_OFFER,
    icon: <DiscordIcon />,
    useSummary(teamId) {
      const { destinations, isLoading, failed } = useDiscordDestinations(teamId);
      return { loading: isLoading, summary: summarizeDiscord(destinations, failed) };
    },
    Section: DiscordSection,
  },
  {
    id: "slack",
    name: msg("Slack"),
    description: SLACK_OFFER,
    icon: <SlackIcon />,
    useSummary(teamId) {
      const status = useSlackStatus(teamId);
      return { loading: status.isLoading, summary: summarizeSlack(status) };
    },
    Section: SlackSection,
  },
  {
    id: "figma",
    name: msg("Figma"),
    description: msg("Attach Figma files and frames to the team's tasks and projects."),
    icon: <FigmaIcon />,
    useSummary(teamId) {
      const status = useFigmaTeamStatus(teamId);
      return { loading: status.isLoading, summary: summarizeFigma({ ...status, sourceCount: status.sources.length }) };
    },
    Section: FigmaTeamSection,
  },
  ...SYNC_TOOLS.map(teamSyncIntegration),
  {
    id: "zapier",
    name: msg("Zapier"),
    description: ZAPIER_OFFER,
    icon: <ZapierIcon />,
    useSummary(teamId) {
      const status = useZapierTeamView(teamId);
      return { loading: status.isLoading, summary: summarizeZapier(status) };
    },
    Section: ZapierSection,
  },
];
