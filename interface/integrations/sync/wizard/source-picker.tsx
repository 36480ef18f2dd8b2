import { msg } from "@shared/i18n/msg";
import { useState } from "react";
import { useTranslation } from "../../../base/i18n";
import { LOADING_SHOW_DELAY_MS } from "../../../base/use-smooth-loading";
import { Button } from "../../../kit/button";
import { Chip } from "../../../kit/chip";
import { filterByQuery, shouldShowListSearch } from "../../../kit/fields/list-search";
import { ListSearchField } from "../../../kit/fields/list-search-field";
import { AppSelect } from "../../../kit/menus/app-select";
import { RdRow } from "../../../kit/rows/rd-row";
import { WindowedList } from "../../../kit/rows/windowed-list";
import { AsyncContent } from "../../../kit/states/async-content";
import { EmptyState } from "../../../kit/states/empty-state";
import { RetryAlert, SimpleRowsSkeleton } from "../parts";
import { type SourceList, useSourceList } from "../source-list";
import type { SyncSource, SyncTool } from "../tool";
import "./wizard.css";

interface PickerProps {
  tool: SyncTool;
  selectedId: string | undefined;
  onSelect: (source: SyncSource) => void;
}

const idOf = ({ id }: { id: string }) => id;

/** The list of databases or boards that can be added. */
export function SourcePicker({ tool, selectedId, onSelect, list }: PickerProps & { list: SourceList<SyncSource> }) {
  const { texts } = tool;
  const { t } = useTranslation();
  const [query, setQuery] = useState("");
  const { items, error, hasMore } = list;
  // Once shown, the field stays. Otherwise it could disappear with its text when the last page has loaded.
  const [hasSearch, setHasSearch] = useState(false);
  if (!hasSearch && shouldShowListSearch(items.length, hasMore || undefined)) {
    setHasSearch(true);
  }
  const shown = filterByQuery(items, query, ({ name }) => [name]);
  return (
    <>
      <RetryAlert message={error} onRetry={list.reload} />
      {hasSearch && (
        <ListSearchField placeholder={t(texts.search)} aria-label={t(texts.search)} value={query} onChange={setQuery} />
      )}
      <AsyncContent
        loading={list.isLoading}
        label={t(texts.loadingSources)}
        showDelay={LOADING_SHOW_DELAY_MS}
        fallback={<SimpleRowsSkeleton />}
      >
        {shown.length === 0 && !error ? (
          <EmptyState
            compact
            icon="search"
            title={query ? t(texts.noMatch) : t(texts.noSources)}
            hint={query ? t(texts.noMatchHint) : t(texts.noSourcesHint)}
            action={!query && <Button onClick={list.reload}>{t("Reload")}</Button>}
          />
        ) : (
          <WindowedList
            label={t(texts.sources)}
            items={shown}
            getId={idOf}
            renderItem={(source) => (
              <RdRow
                title={source.name}
                selected={source.id === selectedId}
                className={source.bound ? "sync-source--bound" : undefined}
                trailing={source.bound && <Chip variant="status">{t("Already added")}</Chip>}
                onOpen={source.bound ? undefined : () => onSelect(source)}
              />
            )}
          />
        )}
      </AsyncContent>
      {hasMore && (
        <Button loading={list.loadingMore} onClick={list.loadMore}>
          {t("Load more")}
        </Button>
      )}
    </>
  );
}

interface WorkspacePickerProps extends PickerProps {
  teamId: string | null;
  listWorkspaces: NonNullable<SyncTool["requests"]["listWorkspaces"]>;
}

/** Lets the user select a workspace before its sources. */
export function WorkspaceSourcePicker({ teamId, listWorkspaces, ...picker }: WorkspacePickerProps) {
  const { t } = useTranslation();
  const [chosenId, choose] = useState<string | null>(null);
  const workspaces = useSourceList({
    tool: picker.tool,
    teamId,
    read: () => listWorkspaces(teamId),
    failure: msg("Could not load Asana workspaces"),
  });
  const { items } = workspaces;
  const workspaceId = chosenId ?? items[0]?.id;
  return (
    <>
      {items.length > 1 && (
        <div className="sync-workspace">
          {t("Workspace")}
          <AppSelect
            aria-label={t("Asana workspace")}
            value={workspaceId ?? ""}
            options={items.map(({ id, name }) => ({ value: id, label: name }))}
            onChange={choose}
          />
        </div>
      )}
      {workspaceId === undefined || workspaces.error ? (
        <SourcePicker {...picker} list={{ ...workspaces, items: [] }} />
      ) : (
        <WorkspaceSources key={workspaceId} {...picker} teamId={teamId} workspaceId={workspaceId} />
      )}
    </>
  );
}

function WorkspaceSources({
  teamId,
  workspaceId,
  ...picker
}: PickerProps & { teamId: string | null; workspaceId: string }) {
  const { requests, texts } = picker.tool;
  const list = useSourceList({
    tool: picker.tool,
    teamId,
    read: () => requests.listSources(teamId, { workspaceId }),
    failure: texts.listFailure,
  });
  return <SourcePicker {...picker} list={list} />;
}
