import type { Channel } from "@shared/teams/channels";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";

export const isChannelViewRestricted = (channel: Channel): boolean =>
  channel.allowedRoleIds.length + channel.allowedUserIds.length + channel.allowedSubgroupIds.length > 0 ||
  channel.permissionOverwrites.some(({ deny }) => deny.includes("viewChannel"));

interface WelcomeProps {
  channelName: string;
  restricted: boolean;
  /** If undefined, no prompts are shown. */
  onSelectPrompt: ((text: string) => void) | undefined;
}

export function MessageTimelineEmptyWelcome({ channelName, restricted, onSelectPrompt }: WelcomeProps) {
  const { t } = useTranslation();
  const normalizedName = channelName.trim() || "channel";
  const prompts = [
    { label: t("Say hello"), text: `Hey everyone, excited to be in #${normalizedName}!` },
    { label: t("Share what you're working on"), text: t("Here's what I'm working on today:") },
    { label: t("Ask a question"), text: t("Quick question for the team:") },
  ];
  return (
    <div className="conversation__column timeline__welcome">
      <h2>{t("Welcome to #{{normalizedName}}", { normalizedName })}</h2>
      <p>
        {restricted
          ? t(
              "This is the start of the channel. Messages you send here are visible to people who can see this channel.",
            )
          : t("This is the start of the channel. Messages you send here are visible to everyone in this team.")}
      </p>
      {onSelectPrompt && (
        <div>
          {prompts.map(({ label, text }) => (
            <Button key={label} variant="ghost" onClick={() => onSelectPrompt(text)}>
              {label}
            </Button>
          ))}
        </div>
      )}
    </div>
  );
}
