import type { SlackLink } from "@shared/productivity/task-links";
import type { Task } from "@shared/productivity/tasks";
import { toOpenableLinkUrl } from "../../app/links";
import { t, useTranslation } from "../../base/i18n";
import { SlackIcon } from "../../integrations/slack/mark";
import { OutsideLink } from "../../kit/outside-link";
import { RdRow } from "../../kit/rows/rd-row";
import { TaskSection } from "../form/section";
import { LinkList, LinkTile } from "./link-list";

/** The Slack messages from which the task was created. They can't be edited. */
export function TaskDetailSlackLinks({ task }: { task: Task }) {
  const { t } = useTranslation();
  const links = openableSlackLinks(task.slackLinks);
  return (
    links.length > 0 && (
      <TaskSection title={t("Slack")}>
        <LinkList label={t("Slack messages")}>
          {links.map((link) => {
            const label = slackLinkLabel(link);
            return (
              <li key={link.permalink}>
                <RdRow
                  tall
                  leading={
                    <LinkTile>
                      <SlackIcon />
                    </LinkTile>
                  }
                  title={
                    <OutsideLink href={link.permalink} label={t("Open the Slack message in {{label}}", { label })}>
                      {t("From Slack · {{label}}", { label })}
                    </OutsideLink>
                  }
                  sub={slackLinkAuthorCaption(link)}
                />
              </li>
            );
          })}
        </LinkList>
      </TaskSection>
    )
  );
}

const openableSlackLinks = (links: readonly SlackLink[]) => links.filter((link) => toOpenableLinkUrl(link.permalink));

function slackLinkLabel({ channelName }: SlackLink): string {
  const name = channelName?.trim().replace(/^#/, "");
  return name ? `#${name}` : t("a conversation");
}

function slackLinkAuthorCaption({ messageAuthorName }: SlackLink): string | null {
  const author = messageAuthorName?.trim();
  return author ? t("Message by {{author}}", { author }) : null;
}
