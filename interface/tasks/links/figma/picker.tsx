/*
 * Lets the user narrow down a saved source to a project and a file, and reports the file through
 * onPick. The outer component turns the account state into a skeleton, a notice or the browser.
 * The browser loads projects for the source and files for the project, and derives both selections
 * from what is currently available. Its own requests can still find the account missing or
 * expired, in which case it gives way to the same notice.
 */
import type { FigmaBrowseFile } from "@shared/integrations/figma";
import type { FigmaLink } from "@shared/productivity/task-links";
import { useEffect, useState } from "react";
import { useTranslation } from "../../../base/i18n";
import { publishSourcesStale } from "../../../integrations/figma/status";
import { Button } from "../../../kit/button";
import { FormAlert } from "../../../kit/fields/form-alert";
import { ListSearchField } from "../../../kit/fields/list-search-field";
import { AppSelect } from "../../../kit/menus/app-select";
import { useFigmaFiles, useFigmaProjects } from "./browsing";
import { FigmaFileListSkeleton, FigmaFileResults } from "./file-results";
import { FigmaPickerNotice } from "./picker-notice";
import { type FigmaPickerSource, figmaBrowseIssue, figmaPickerGroups, useFigmaPickerState } from "./picker-state";

interface FigmaPickerProps {
  teamId: string | null;
  links: readonly FigmaLink[];
  disabled: boolean;
  onPick: (file: FigmaBrowseFile) => void;
  onOpenSettings: (href: string) => void;
}

/** Lets the user select a file from the Figma teams and projects that were saved. */
export function FigmaPicker({ teamId, onOpenSettings, ...picking }: FigmaPickerProps) {
  const { t } = useTranslation();
  const { state, settingsHref } = useFigmaPickerState(teamId);
  // The notice and the browser share these, so both lead to the same settings page.
  const around = { inTeam: teamId !== null, onManageSources: () => onOpenSettings(settingsHref) };
  switch (state.kind) {
    case "loading":
      return <FigmaFileListSkeleton label={t("Loading Figma")} />;
    case "ready":
      return <FigmaPickerBrowser {...around} {...picking} sources={state.sources} />;
    default:
      return <FigmaPickerNotice {...around} kind={state.kind} />;
  }
}

interface BrowserProps extends Pick<FigmaPickerProps, "links" | "disabled" | "onPick"> {
  sources: readonly [FigmaPickerSource, ...FigmaPickerSource[]];
  inTeam: boolean;
  onManageSources: () => void;
}

function FigmaPickerBrowser({ sources, inTeam, onManageSources, ...picking }: BrowserProps) {
  const { t } = useTranslation();
  // Holds what the user asked for, not what is in effect. The source and the project are looked up
  // again on each render and fall back to the first entry, so a source that disappears from the
  // list leaves no invalid selection behind.
  const [chosen, setChosen] = useState<{ sourceKey?: string; projectId?: string }>({});
  const [query, setQuery] = useState("");
  const source = sources.find(({ key }) => key === chosen.sourceKey) ?? sources[0];
  const { projects, ...projectsLoad } = useFigmaProjects(source);
  // Is undefined as long as there are no projects, and the files are then requested with a null
  // project id.
  const project = projects.find(({ id }) => id === chosen.projectId) ?? projects[0];
  const files = useFigmaFiles(source, project?.id ?? null, query);
  // The projects' error goes first, because the files depend on a project.
  const issue = figmaBrowseIssue(projectsLoad.errorCode ?? files.errorCode);
  const error = projectsLoad.error ?? files.error;

  // A missing source means that the saved list is out of date, so its owner's list is published as
  // stale; a null teamId stands for the user's own. This has to be an effect, since rendering must
  // not trigger updates elsewhere. The dependencies keep it from publishing again on each render.
  useEffect(() => {
    if (issue === "source-missing") {
      publishSourcesStale(source.teamId);
    }
  }, [issue, source.teamId]);

  // A search typed for one project could hide the files of the next, so it is cleared. Choosing a
  // source passes no projectId, which selects the first project of that source.
  function choose(choice: typeof chosen) {
    setChosen(choice);
    setQuery("");
  }
  // Reloads both, as the error may have come from either. It also runs after a successful
  // reconnect from the notice.
  function retry() {
    files.reload();
    return projectsLoad.retry();
  }

  // Nothing can be browsed without a working account, so these two replace the whole browser. The
  // other two issues concern a single source: the selects stay, so another can be chosen, and the
  // button leads to the settings instead of a retry.
  if (issue === "not-connected" || issue === "reauth") {
    return <FigmaPickerNotice kind={issue} inTeam={inTeam} onManageSources={onManageSources} onConnected={retry} />;
  }
  // The project select appears only with more than one project. The key on the results includes
  // the source and the project, so a change of either mounts a new list without the old one's
  // state, while typing in the search keeps the list mounted.
  return (
    <>
      <div className="figma-picker__selects">
        <AppSelect
          aria-label={t("Figma team")}
          value={source.key}
          groups={figmaPickerGroups(sources).map((group) => ({
            label: t(group.label),
            options: group.sources.map(({ key, source }) => ({ value: key, label: source.name })),
          }))}
          onChange={(sourceKey) => choose({ sourceKey })}
        />
        {project && projects.length > 1 && (
          <AppSelect
            aria-label={t("Project")}
            value={project.id}
            options={projects.map(({ id, name }) => ({ value: id, label: name }))}
            onChange={(projectId) => choose({ sourceKey: source.key, projectId })}
          />
        )}
      </div>
      <ListSearchField
        autoFocus
        placeholder={t("Search files")}
        aria-label={t("Search Figma files")}
        value={query}
        onChange={setQuery}
      />
      {error && (
        <div className="figma-picker__issue">
          <FormAlert variant="error" message={error} />
          <Button size="sm" onClick={issue ? onManageSources : retry}>
            {issue ? t("Manage Figma teams") : t("Try again")}
          </Button>
        </div>
      )}
      <FigmaFileResults
        {...picking}
        key={`${source.key}:${project?.id}`}
        files={files}
        projectsLoading={projectsLoad.isLoading}
        failed={error !== null}
      />
    </>
  );
}
