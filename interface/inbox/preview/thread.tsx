import { filterByBlockedAuthors } from "@shared/support/blocks";
import type { ChannelMessage } from "@shared/teams/channel-messages";
import type { Notification } from "@shared/teams/notifications";
import { useEffect, useReducer, useState } from "react";
import { useNavigate } from "react-router";
import { useAuth } from "../../auth/auth-context";
import { resolveErrorMessage } from "../../base/error-messages";
import { useTranslation } from "../../base/i18n";
import { MemberAvatar } from "../../core/teams/members/member-avatar";
import { useTrustSafety } from "../../core/trust-safety/context";
import { useSessionRecoveryRefresh } from "../../data/use-session-recovery-refresh";
import { RelativeTime } from "../../kit/dates/relative-time";
import { skeletonTitleWidth } from "../../kit/rows/row-skeletons";
import { EmptyState } from "../../kit/states/empty-state";
import { ErrorState } from "../../kit/states/error-state";
import {
  repeated,
  SkeletonCircle,
  SkeletonRegion,
  SkeletonRow,
  SkeletonStack,
  SkeletonText,
} from "../../kit/states/skeleton";
import type { MessageList } from "../../messaging/data/message-list";
import { MessageBodyText } from "../../messaging/text/message-text";
import { type ChannelMessageMeta, isChannelLabelBody } from "../model";
import { loadInboxChannelPreviewContext } from "./thread-context";
import "../../messaging/timeline/row.css";

interface ThreadProps {
  notification: Notification;
  meta: ChannelMessageMeta;
}

/** Shows the message with its conversation. Give it a `key` per notification. */
export function InboxChannelMessagePreview({ notification, meta }: ThreadProps) {
  const { t } = useTranslation();
  const { loading, context, error } = useInboxChannelPreview({ notification, meta });
  const { blockedUserIds } = useTrustSafety();
  const { body } = notification;
  const fallbackText = meta.messageText ?? (isChannelLabelBody(body, meta.channelName) ? "" : body.trim());

  if (loading) {
    return <InboxThreadSkeleton />;
  }
  if (error) {
    return <ErrorState compact message={error} />;
  }
  if (context) {
    return filterByBlockedAuthors(context, ({ authorId }) => authorId, blockedUserIds).map((message) => (
      <InboxPreviewMessageRow key={message.id} message={message} isFocus={message === context.at(-1)} />
    ));
  }
  return fallbackText ? (
    <div className="msg" aria-current="true">
      <p className="inbox-preview__text">{fallbackText}</p>
    </div>
  ) : (
    <EmptyState
      compact
      title={t("Message not found")}
      hint={t("It may have been deleted or is too far back to preview. Open the channel to see it.")}
    />
  );
}

interface ThreadState {
  loading?: boolean;
  context?: MessageList | undefined;
  error?: string;
}

/** Loads again when the notification changes. The old messages stay until then. */
function useInboxChannelPreview({ notification, meta }: ThreadProps): ThreadState {
  const { teamId, channelId, messageId, authorId } = meta;
  const hasTarget = Boolean(messageId || authorId);
  const [state, setState] = useState<ThreadState>({ loading: hasTarget });
  const [attempt, tryAgain] = useReducer((count: number) => count + 1, 0);
  useSessionRecoveryRefresh(tryAgain, state.error !== undefined);
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs again for every attempt
  useEffect(() => {
    if (!hasTarget) {
      return;
    }
    const reading = new AbortController();
    const { signal } = reading;
    const target = { teamId, channelId, messageId, authorId, notifiedAt: notification.createdAt };
    loadInboxChannelPreviewContext(target, signal).then(
      (context) => signal.aborted || setState({ context }),
      (failure) => {
        const error = resolveErrorMessage(failure, "Could not load message");
        return signal.aborted || setState((shown) => (shown.context ? shown : { error }));
      },
    );
    return () => reading.abort();
  }, [notification, hasTarget, teamId, channelId, messageId, authorId, attempt]);
  return state;
}

function InboxPreviewMessageRow({ message, isFocus }: { message: ChannelMessage; isFocus: boolean }) {
  const navigate = useNavigate();
  const userId = useAuth().user?.id;
  const { authorId, authorName, createdAt, text, mentions } = message;
  return (
    <article className="msg" aria-current={isFocus || undefined}>
      <MemberAvatar size="row" seed={authorId} name={authorName} />
      <div className="msg__col">
        <div className="msg__by">
          <bdi className="clip">{authorName}</bdi>
          <RelativeTime iso={createdAt} />
        </div>
        <MessageBodyText
          text={text}
          mentions={mentions}
          currentUserId={userId}
          onMessageLinkClick={({ href }) => navigate(href)}
        />
      </div>
    </article>
  );
}

function InboxThreadSkeleton() {
  const { t } = useTranslation();
  return (
    <SkeletonRegion label={t("Loading conversation")}>
      {repeated(3, (row) => (
        <div className="msg">
          <SkeletonCircle size={28} />
          <SkeletonStack>
            <SkeletonRow>
              <SkeletonText width={row % 2 === 0 ? 80 : 104} />
              <SkeletonText width={32} />
            </SkeletonRow>
            <SkeletonText width={skeletonTitleWidth(row + 2)} />
          </SkeletonStack>
        </div>
      ))}
    </SkeletonRegion>
  );
}
