import { msg } from "@shared/i18n/msg";
import { filterByBlockedAuthors } from "@shared/support/blocks";
import type { ChannelMessage, ChannelMessageSearchHit } from "@shared/teams/channel-messages";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { useTrustSafety } from "../../core/trust-safety/context";
import { usePagedSearch } from "../../data/use-paged-search";
import { Checkbox } from "../../kit/fields/checkbox";
import { ListSearchField } from "../../kit/fields/list-search-field";
import { useSpokenHits } from "../../kit/fields/use-spoken-hits";
import { useEscapeToClose } from "../../kit/layers";
import { AppSelect } from "../../kit/menus/app-select";
import { optionProps, useCombobox } from "../../kit/menus/use-combobox";
import { DetailPane } from "../../kit/panes/detail-pane";
import { EmptyState } from "../../kit/states/empty-state";
import { ErrorState } from "../../kit/states/error-state";
import { Spinner } from "../../kit/states/spinner";
import { messageTextHasLink } from "../text/patterns";
import type { ChannelSidebarProps } from "./sidebar-props";

const MIN_SEARCH_LENGTH = 2;
const MAX_SEARCH_LENGTH = 200;
const SEARCH_PAGE_SIZE = 20;
const FAILURES = { first: msg("Could not search messages."), more: msg("Could not load more results.") };

const SWITCHES = [
  { label: msg("Has attachment"), holds: ({ attachments }: ChannelMessage) => attachments.length > 0 },
  { label: msg("Has link"), holds: ({ text }: ChannelMessage) => messageTextHasLink(text) },
  { label: msg("Pinned only"), holds: ({ pinnedAt }: ChannelMessage) => Boolean(pinnedAt) },
];

interface SearchSidebarProps extends ChannelSidebarProps {
  /** Stored by the panel, so that it stays when the sidebar is closed. */
  query: string;
  onQueryChange: (query: string) => void;
}

export function ChannelMessageSearchSidebar({
  conversation,
  query,
  onQueryChange,
  resizeHandle,
  onClose,
}: SearchSidebarProps) {
  const { t } = useTranslation();
  const { blockedUserIds } = useTrustSafety();
  const { teamId, channelId } = conversation.store;
  const search = usePagedSearch<ChannelMessageSearchHit>({
    scope: channelId,
    query,
    minQueryLength: MIN_SEARCH_LENGTH,
    maxQueryLength: MAX_SEARCH_LENGTH,
    async fetchPage({ q = "", cursor }) {
      const page = await window.teams.searchChannelMessages(teamId, channelId, { q, cursor, limit: SEARCH_PAGE_SIZE });
      return { items: page.hits, nextCursor: page.nextCursor ?? null };
    },
    keyOf: ({ message }) => message.id,
    fallbacks: FAILURES,
  });
  const [authorId, setAuthorId] = useState("");
  const [switched, setSwitched] = useState<typeof SWITCHES>([]);
  useEscapeToClose(onClose, true);

  const fieldRef = useRef<HTMLInputElement>(null);
  useEffect(() => {
    fieldRef.current?.focus();
    // Typing replaces the text of an earlier search.
    fieldRef.current?.select();
  }, []);

  const hasQuery = query.trim().length >= MIN_SEARCH_LENGTH;
  const found = filterByBlockedAuthors(search.items, ({ message }) => message.authorId, blockedUserIds);
  const hits = found.filter(
    ({ message }) => (!authorId || message.authorId === authorId) && switched.every(({ holds }) => holds(message)),
  );
  useSpokenHits(query, hits.length);
  const authors = [...conversation.timeline.memberNames].map(([value, label]) => ({ value, label }));

  function drawResults() {
    if (search.error) {
      return <ErrorState compact message={t(FAILURES[search.nextCursor ? "more" : "first"])} onRetry={search.reload} />;
    }
    if (hits.length > 0) {
      const listing = JSON.stringify([query, authorId, switched]);
      return <SearchResults key={listing} hits={hits} onSelect={conversation.focusMessage} />;
    }
    return search.loading || search.pending ? (
      <div className="channel-search__more">
        <Spinner size="sm" label={t("Searching")} />
      </div>
    ) : (
      <EmptyState compact align="start" title={t("No messages found")} hint={t("Try a different query or filter.")} />
    );
  }

  return (
    <DetailPane
      open
      title={t("Search in channel")}
      caption={t("Search")}
      closeLabel={t("Close search")}
      className="channel-pane"
      footer={resizeHandle}
      onClose={onClose}
    >
      <div className="channel-search">
        <ListSearchField
          inputRef={fieldRef}
          placeholder={t("Search in channel")}
          aria-label={t("Search messages in channel")}
          value={query}
          onChange={onQueryChange}
        />
        {!hasQuery && <p className="channel-pane__hint">{t("Type at least 2 characters to find messages.")}</p>}
        <div className="channel-search__from">
          {t("From", { context: "sender" })}
          <AppSelect
            size="sm"
            aria-label={t("From", { context: "sender" })}
            value={authorId}
            options={[{ value: "", label: t("Anyone") }, ...authors]}
            onChange={setAuthorId}
          />
        </div>
        <div className="channel-search__switches">
          {SWITCHES.map((one) => (
            <Checkbox
              key={one.label}
              label={t(one.label)}
              checked={switched.includes(one)}
              onChange={({ target }) =>
                setSwitched(target.checked ? [...switched, one] : switched.filter((other) => other !== one))
              }
            />
          ))}
        </div>
        {(authorId || switched.length > 0) && (
          <p className="channel-pane__hint">{t("Filters apply to loaded results only.")}</p>
        )}
        {hasQuery && drawResults()}
        {search.nextCursor && !search.error && (
          <MoreResults isLoading={search.loadingMore} onLoadMore={search.loadMore} />
        )}
      </div>
    </DetailPane>
  );
}

function SearchResults({
  hits,
  onSelect,
}: {
  hits: readonly ChannelMessageSearchHit[];
  onSelect: (messageId: string) => void;
}) {
  const { t } = useTranslation();
  const { list, listboxProps } = useCombobox({
    ids: hits.map(({ message }) => message.id),
    wraps: false,
    onSelect: (index) => hits[index] && onSelect(hits[index].message.id),
  });
  return (
    <div {...listboxProps} role="listbox" aria-label={t("Search results")}>
      {hits.map(({ message, snippet }, index) => (
        <button key={message.id} {...optionProps(list, index)} type="button" className="channel-search__hit">
          <bdi className="clip">{message.authorName}</bdi>
          <small>{snippet ?? message.text}</small>
        </button>
      ))}
    </div>
  );
}

/** Loads the next page when it becomes visible. */
function MoreResults({ isLoading, onLoadMore }: { isLoading: boolean; onLoadMore: () => void }) {
  const sentinelRef = useRef<HTMLDivElement>(null);
  const loadMore = useEffectEvent(onLoadMore);
  useEffect(() => {
    if (!isLoading && sentinelRef.current) {
      const observer = new IntersectionObserver((entries) => entries.at(-1)?.isIntersecting && loadMore());
      observer.observe(sentinelRef.current);
      return () => observer.disconnect();
    }
  }, [isLoading]);
  return (
    <div ref={sentinelRef} className="channel-search__more" aria-live="polite">
      {isLoading && <Spinner size="sm" />}
    </div>
  );
}
